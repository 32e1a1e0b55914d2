#include "engine/renderer.h"

#include "engine/gl.h"
#include "engine/program.h"
#include "engine/texture.h"

namespace engine {

struct Renderer::Batch {
    struct GpuVertex {
        float x, y, u, v;
        uint8_t r, g, b, a;
        float texture;  // index in `textures`
    };
    std::vector<GpuVertex> vertices;
    std::vector<uint16_t> indices;
    std::vector<TexturePtr> textures;
    TexturePtr white = std::make_shared<Texture>([] {
        Pixels image(1, 1);
        std::fill(image.pixels.begin(), image.pixels.end(), 255);
        return image;
    }());
    Program* program = nullptr;
    Program* cutting = nullptr;  // replaces every other program while a stencil is drawn
    Blend blend = Blend::Normal;
    bool tints = false;                // some vertex isn't white
    std::vector<base::Rect> stencils;  // boxes of the active stencils, in the target's space
    std::optional<base::Rect> shape;   // box of the stencil that is being drawn, so far
    // The active clips, in the target's space, each within the previous one.
    std::vector<base::Rect> clips;

    base::Size space;        // what the target shows, in design units
    int width = 0, height = 0;  // in pixels
    float matrix[16] = {};
};

namespace {

// The part of a line from `from` to `to` that lies between 0 and `end`, as shares of the line from 0 to 1.
std::pair<float, float> VisibleShare(float from, float to, float end) {
    constexpr float rim = 0.01f;  // margin, so that rounding doesn't reach the edges
    if (std::min(from, to) >= 0 && std::max(from, to) <= end) return {0, 1};
    const auto place = [&](float at) { return std::clamp((at - from) / (to - from), 0.f, 1.f); };
    return std::minmax({place(rim), place(end - rim)});
}

}  // namespace

Renderer::Renderer() : batch_(std::make_unique<Batch>()) {}
Renderer::~Renderer() = default;

void Renderer::Begin(base::Size space, int width, int height) {
    EnsureContext();
    Batch& b = *batch_;
    b.space = space;
    b.width = width;
    b.height = height;
    float matrix[16] = {2 / space.width, 0, 0, 0, 0, 2 / space.height, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1};
    std::copy(std::begin(matrix), std::end(matrix), b.matrix);
    b.vertices.clear();  // an error may have ended the last frame early
    b.indices.clear();
    b.clips.clear();
    b.stencils.clear();
    b.cutting = nullptr;
    state = {};
    counts = {};
    Resume();
}

void Renderer::Resume() {
    glViewport(0, 0, batch_->width, batch_->height);
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    ApplyClip();
    ApplyStencil();
}

void Renderer::End() {
    Flush();
    glDisable(GL_SCISSOR_TEST);
    batch_->textures.clear();
}

void Renderer::DrawTriangles(const TexturePtr& texture, std::span<const Vertex> vertices,
                             std::span<const uint16_t> indices, Blend blend, Program* program) {
    Batch& b = *batch_;
    const TexturePtr& used = texture ? texture : b.white;
    Program* with = b.cutting       ? b.cutting
                    : program       ? program
                    : state.program ? state.program
                                    : &Program::Default();
    auto place = std::find(b.textures.begin(), b.textures.end(), used);
    bool fits = place != b.textures.end() || b.textures.size() < static_cast<size_t>(with->TextureLimit());
    if (!fits || with != b.program || blend != b.blend || b.vertices.size() + vertices.size() > 65535) {
        Flush();
        b.textures.clear();
        place = b.textures.end();
        b.program = with;
        b.blend = blend;
    }
    auto unit = static_cast<float>(place - b.textures.begin());
    if (place == b.textures.end()) b.textures.push_back(used);
    auto first = static_cast<uint16_t>(b.vertices.size());
    int opacity = state.opacity;
    for (const Vertex& vertex : vertices) {
        base::Vec2 p = state.transform * vertex.position;
        int alpha = vertex.color.a * opacity / 255;
        if (b.cutting) b.shape = b.shape.value_or(base::Rect{p.x, p.y}).Union({p.x, p.y});
        b.tints |= (vertex.color.r & vertex.color.g & vertex.color.b & alpha) != 255;
        auto times = [alpha](uint8_t c) { return static_cast<uint8_t>(c * alpha / 255); };
        b.vertices.push_back({p.x, p.y, vertex.uv.x, vertex.uv.y, times(vertex.color.r),
                              times(vertex.color.g), times(vertex.color.b), static_cast<uint8_t>(alpha),
                              unit});
    }
    for (uint16_t index : indices) b.indices.push_back(static_cast<uint16_t>(first + index));
}

void Renderer::DrawQuad(const TexturePtr& texture, const base::Rect& whole, const base::Rect& wholeUv,
                        base::Color color, Blend blend, Program* program) {
    base::Rect box = whole, uv = wholeUv;
    // Not rotated: the parts outside the target are left out.
    if (const Affine& t = state.transform; t.b == 0 && t.c == 0) {
        const auto [left, right] =
            VisibleShare(t.a * whole.x + t.tx, t.a * whole.Right() + t.tx, batch_->space.width);
        const auto [bottom, top] =
            VisibleShare(t.d * whole.y + t.ty, t.d * whole.Top() + t.ty, batch_->space.height);
        if (left == right || bottom == top) return;
        box = {whole.x + left * whole.width, whole.y + bottom * whole.height, (right - left) * whole.width,
               (top - bottom) * whole.height};
        uv = {wholeUv.x + left * wholeUv.width, wholeUv.y + (1 - top) * wholeUv.height,
              (right - left) * wholeUv.width, (top - bottom) * wholeUv.height};
    }
    const Vertex vertices[] = {{{box.x, box.y}, {uv.x, uv.Top()}, color},
                               {{box.Right(), box.y}, {uv.Right(), uv.Top()}, color},
                               {{box.Right(), box.Top()}, {uv.Right(), uv.y}, color},
                               {{box.x, box.Top()}, {uv.x, uv.y}, color}};
    constexpr uint16_t indices[] = {0, 1, 2, 0, 2, 3};
    DrawTriangles(texture, vertices, indices, blend, program);
}

void Renderer::PushClip(const base::Rect& box) {
    Flush();
    base::Rect clip = state.transform * box;
    if (!batch_->clips.empty()) clip = clip.Intersection(batch_->clips.back());
    batch_->clips.push_back(clip);
    ApplyClip();
}

void Renderer::PopClip() {
    Flush();
    batch_->clips.pop_back();
    ApplyClip();
}

float Renderer::PixelsPerUnit() const {
    const Affine& t = state.transform;
    return std::sqrt(std::max(t.a * t.a + t.b * t.b, t.c * t.c + t.d * t.d)) *
           static_cast<float>(batch_->width) / batch_->space.width;
}

base::Rect Renderer::ShownBox() const {
    const Batch& b = *batch_;
    return b.clips.empty() ? base::Rect{0, 0, b.space.width, b.space.height} : b.clips.back();
}

void Renderer::ApplyClip() {
    const Batch& b = *batch_;
    if (b.clips.empty()) return glDisable(GL_SCISSOR_TEST);
    float x = static_cast<float>(b.width) / b.space.width, y = static_cast<float>(b.height) / b.space.height;
    const base::Rect& clip = b.clips.back();
    int left = static_cast<int>(std::floor(clip.x * x)), bottom = static_cast<int>(std::floor(clip.y * y));
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, static_cast<int>(std::ceil(clip.Right() * x)) - left,
              static_cast<int>(std::ceil(clip.Top() * y)) - bottom);
}

// A pixel is shown where all active stencils cover it. The stencil buffer holds the number of
// stencils for each pixel.
void Renderer::ApplyStencil() {
    const auto open = static_cast<int>(batch_->stencils.size());
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    if (open == 0) return glDisable(GL_STENCIL_TEST);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, open, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

void Renderer::PushStencil(const std::function<void()>& shape) {
    static auto* program = new Program(Program::defaultVertex, R"(
precision mediump float; varying vec2 v_uv; varying vec4 v_color; uniform sampler2D u_texture;
void main() { vec4 c = texture2D(u_texture, v_uv) * v_color; if (c.a <= 0.5) discard; gl_FragColor = c; })");
    Flush();
    Batch& b = *batch_;
    const auto open = static_cast<int>(b.stencils.size());
    if (open == 0) {
        BindStencil(true);
        ApplyClip();
    }
    glEnable(GL_STENCIL_TEST);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glStencilFunc(GL_EQUAL, open, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    State former = state;
    state.opacity = 255;
    state.cascade = false;
    b.cutting = program;
    b.shape.reset();
    shape();
    Flush();
    b.cutting = nullptr;
    state = former;
    b.stencils.push_back(b.shape.value_or(base::Rect()));
    ApplyStencil();
}

void Renderer::PopStencil() {
    Flush();
    const State former = std::exchange(state, {});
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glStencilOp(GL_KEEP, GL_KEEP, GL_DECR);
    // The stencil covers nothing outside this box.
    DrawQuad(nullptr, batch_->stencils.back(), {0, 0, 1, 1}, {});
    Flush();
    state = former;
    batch_->stencils.pop_back();
    ApplyStencil();
    if (batch_->stencils.empty()) BindStencil(false);
}

void Renderer::Flush() {
    Batch& b = *batch_;
    if (b.indices.empty()) return;
    // Uploads it now, because an upload would disturb the bindings below.
    for (const TexturePtr& texture : b.textures) texture->Id();
    for (size_t unit = b.textures.size(); unit-- > 0;) {
        glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(unit));
        glBindTexture(GL_TEXTURE_2D, b.textures[unit]->Id());
    }
    b.program->Use(b.matrix, b.textures.size(), b.tints);
    switch (b.blend) {  // colours are multiplied by alpha already
        case Blend::Normal: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
        case Blend::Add: glBlendFunc(GL_ONE, GL_ONE); break;
        case Blend::Multiply: glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA); break;
        case Blend::None: glBlendFunc(GL_ONE, GL_ZERO); break;
    }
    constexpr int stride = sizeof(Batch::GpuVertex);
    for (unsigned attribute : {0u, 1u, 2u, 3u}) glEnableVertexAttribArray(attribute);
    const auto* data = reinterpret_cast<const char*>(b.vertices.data());
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, stride, data);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, stride, data + 8);
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, data + 16);
    glVertexAttribPointer(3, 1, GL_FLOAT, GL_FALSE, stride, data + 20);
    // Software renderers only recognise rectangles in lists up to this length.
    const size_t atOnce = DrawsInSoftware() ? 1020 : b.indices.size();
    for (size_t at = 0; at < b.indices.size(); at += atOnce)
        glDrawElements(GL_TRIANGLES, static_cast<int>(std::min(atOnce, b.indices.size() - at)),
                       GL_UNSIGNED_SHORT, &b.indices[at]);
    ++counts.calls;
    counts.vertices += static_cast<int>(b.vertices.size());
    b.vertices.clear();
    b.indices.clear();
    b.tints = false;
}

}  // namespace engine
