// The event bus is static: two game tests at once would hear each other.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
