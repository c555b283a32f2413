// The event bus is static, so two game tests that ran in parallel would receive each other's events.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
