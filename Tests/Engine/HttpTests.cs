using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Kelvara.Tests;

public class HttpTests
{
    [Theory]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok", 0, true)]
    [InlineData("HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno", 0, false)]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 5000000\r\n\r\n", 5_000_000, false)]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nnever", 0, false)]
    public void Every_request_ends_on_the_main_thread_even_when_the_reply_is_huge_or_never_ends(string reply, int padding, bool isSuccess)
    {
        using var listener = new TcpListener(IPAddress.Loopback, port: 0);
        listener.Start();
        var world = new World();
        var replies = new List<(bool IsSuccess, int Thread)>();
        var call = new HttpCall("GET", $"http://{listener.LocalEndpoint}/") { Timeout = TimeSpan.FromSeconds(reply.EndsWith("never") ? 1 : 30) };

        world.Http.Send(call, answer => replies.Add((answer.IsSuccess, Environment.CurrentManagedThreadId)));
        Assert.True(SpinWait.SpinUntil(() => listener.Pending(), TimeSpan.FromSeconds(30)));
        using var connection = listener.AcceptSocket();
        _ = connection.SendAsync(Encoding.ASCII.GetBytes(reply + new string('x', padding)));
        SpinWait.SpinUntil(() =>
        {
            world.Step(0);
            return replies.Count > 0;
        }, TimeSpan.FromSeconds(20));

        Assert.Equal([(isSuccess, Environment.CurrentManagedThreadId)], replies);
    }
}
