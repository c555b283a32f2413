using Silk.NET.OpenGL;

namespace Kelvara.Desktop;

/// <summary>A mesh on the graphics card.</summary>
sealed unsafe class GpuMesh : IDisposable
{
    readonly GlDevice device;
    readonly uint vao, vertices, indices;
    readonly int count;

    public GpuMesh(GlDevice device, MeshData mesh)
    {
        this.device = device;
        var gl = device.Gl;
        count = mesh.Indices.Length;
        vao = gl.GenVertexArray();
        gl.BindVertexArray(vao);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices = gl.GenBuffer());
        gl.BufferData<Vertex>(BufferTargetARB.ArrayBuffer, mesh.Vertices, BufferUsageARB.StaticDraw);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices = gl.GenBuffer());
        gl.BufferData<ushort>(BufferTargetARB.ElementArrayBuffer, mesh.Indices, BufferUsageARB.StaticDraw);
        Attribute(0, 3, VertexAttribPointerType.Float, normalized: false, offset: 0);
        Attribute(1, 4, VertexAttribPointerType.Byte, normalized: true, offset: 12);
        Attribute(2, 4, VertexAttribPointerType.Byte, normalized: true, offset: 16);
        Attribute(3, 4, VertexAttribPointerType.UnsignedByte, normalized: true, offset: 20);
        Attribute(4, 4, VertexAttribPointerType.UnsignedByte, normalized: false, offset: 24);

        void Attribute(uint index, int parts, VertexAttribPointerType type, bool normalized, int offset)
        {
            gl.VertexAttribPointer(index, parts, type, normalized, Vertex.Size, (void*)offset);
            gl.EnableVertexAttribArray(index);
        }
    }

    public void Draw(int instances)
    {
        device.Gl.BindVertexArray(vao);
        device.Gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedShort, null, (uint)instances);
        device.DrawCalls++;
    }

    public void Dispose()
    {
        device.Gl.DeleteVertexArray(vao);
        device.Gl.DeleteBuffer(vertices);
        device.Gl.DeleteBuffer(indices);
    }
}
