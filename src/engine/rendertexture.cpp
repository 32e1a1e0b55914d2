#include "engine/rendertexture.h"

#include <SDL_image.h>

#include "base/format.h"
#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/renderer.h"

namespace engine {
namespace {

unsigned stencilBuffer = 0;  // stencil buffer of the texture that is being drawn into; 0: none

void Attach(unsigned stencil) {
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil);
}

// Makes a framebuffer the target of drawing until the end of the block.
class FramebufferBinding {
  public:
    explicit FramebufferBinding(unsigned frame, unsigned stencil = 0)
        : stencil_(std::exchange(stencilBuffer, stencil)) {
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former_);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
    }
    ~FramebufferBinding() {
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(former_));
        stencilBuffer = stencil_;
    }
    FramebufferBinding(const FramebufferBinding&) = delete;

  private:
    int former_ = 0;
    unsigned stencil_;
};

// A renderer for drawing into one texture. While a texture is being drawn, another one may be drawn, too, so
// each needs a renderer of its own. Renderers are reused with the memory that they have allocated.
class PooledRenderer {
  public:
    PooledRenderer() : renderer_(idle_.empty() ? std::make_unique<Renderer>() : std::move(idle_.back())) {
        if (!idle_.empty()) idle_.pop_back();
    }
    ~PooledRenderer() { idle_.push_back(std::move(renderer_)); }
    PooledRenderer(const PooledRenderer&) = delete;
    Renderer& operator*() { return *renderer_; }

  private:
    static inline std::vector<std::unique_ptr<Renderer>> idle_;
    std::unique_ptr<Renderer> renderer_;
};

}  // namespace

void BindStencil(bool needed) {
    if (!stencilBuffer || !DrawsInSoftware()) return;
    Attach(needed ? stencilBuffer : 0);
    if (!needed) return;
    glDisable(GL_SCISSOR_TEST);
    glClear(GL_STENCIL_BUFFER_BIT);
}

RenderTexture::RenderTexture(Size space, float density) : space_(space) {
    // Pixels; a text may have made a node too large for any device's memory.
    constexpr float most = 8192 * 8192;
    if (!(space.width * space.height * density * density <= most))
        throw std::runtime_error(
            base::Format("a picture of %.0f x %.0f is too large", space.width, space.height));
    int width = std::max(1, static_cast<int>(std::lround(space.width * density))),
        height = std::max(1, static_cast<int>(std::lround(space.height * density)));
    texture_ =
        std::make_shared<Texture>(Pixels(width, height), [width, height] { return Pixels(width, height); });
    EnsureFramebuffer();
}

RenderTexture::~RenderTexture() {
    if (IsLost()) return;
    glDeleteFramebuffers(1, &frame_);
    glDeleteRenderbuffers(1, &stencil_);
}

bool RenderTexture::IsLost() const { return generation_ != ContextGeneration(); }

void RenderTexture::EnsureFramebuffer() {
    if (!IsLost()) return;
    EnsureContext();
    unsigned texture = texture_->Id();
    glGenFramebuffers(1, &frame_);
    FramebufferBinding target(frame_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glGenRenderbuffers(1, &stencil_);
    int former = 0;  // some systems present the buffer that is bound here, so it is bound again below
    glGetIntegerv(GL_RENDERBUFFER_BINDING, &former);
    glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, texture_->Width(), texture_->Height());
    glBindRenderbuffer(GL_RENDERBUFFER, static_cast<unsigned>(former));
    if (!DrawsInSoftware()) Attach(stencil_);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("this device can't draw into a texture");
    generation_ = ContextGeneration();
}

void RenderTexture::Draw(const std::function<void(Renderer&)>& content, bool clear) {
    EnsureFramebuffer();
    FramebufferBinding target(frame_, stencil_);
    BindStencil(false);  // an error may have left it attached
    PooledRenderer borrowed;
    Renderer& renderer = *borrowed;
    renderer.Begin(space_, texture_->Width(), texture_->Height());
    if (clear) {
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    }
    content(renderer);
    renderer.End();
}

void RenderTexture::Draw(Node& node, Vec2 origin, bool clear) {
    Draw(
        [&](Renderer& renderer) {
            renderer.state.transform = Affine{1, 0, 0, 1, -origin.x, -origin.y};
            if (node.Parent())
                renderer.state.transform = renderer.state.transform * node.Parent()->ToWorldTransform();
            node.Visit(renderer);
        },
        clear);
}

PicturePtr RenderTexture::GetPicture() const {
    // Its rows start at the bottom.
    return std::make_shared<const Picture>(Picture{texture_, {0, 1, 1, -1}, space_});
}

Pixels RenderTexture::Read() const {
    Pixels image(texture_->Width(), texture_->Height()), upright = image;
    if (IsLost()) return image;
    FramebufferBinding target(frame_);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    for (int y = 0; y < image.height; ++y)
        std::memcpy(upright.At(0, y), image.At(0, image.height - 1 - y),
                    static_cast<size_t>(image.width) * 4);
    return upright;
}

Pixels TakeScreenshot(Size pixels) {
    Engine& engine = TheEngine();
    if (!(engine.ScreenPixels() == pixels)) engine.SetScreenSize(pixels);
    Size visible = engine.VisibleSize();
    RenderTexture target(visible, pixels.width / visible.width);
    if (Node* scene = engine.RunningScene()) target.Draw(*scene);
    Pixels image = target.Read();
    // Opaque, because a screen shows transparent parts over black.
    for (size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    return image;
}

void SaveScreenshot(const std::string& path, Size pixels) {
    Pixels shot = TakeScreenshot(pixels);
    if (!path.ends_with(".jpg")) return WritePng(shot, path);
    constexpr int quality = 70;
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(shot.pixels.data(), shot.width, shot.height, 32, shot.width * 4,
                                           SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    if (!surface || IMG_SaveJPG(surface.get(), path.c_str(), quality) != 0)
        throw std::runtime_error(base::Format("%s can't be written: %s", path, SDL_GetError()));
}

}  // namespace engine
