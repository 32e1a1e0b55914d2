#include "engine/rendertexture.h"

#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/renderer.h"

namespace engine {

RenderTexture::RenderTexture(Size space, float density) : space_(space) {
    NeedContext();
    int width = std::max(1, static_cast<int>(space.width * density)), height = std::max(1, static_cast<int>(space.height * density));
    texture_ = std::make_shared<Texture>(Pixels(width, height));
    int former = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former);
    glGenFramebuffers(1, &frame_);
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_->Id(), 0);
    glGenRenderbuffers(1, &stencil_);
    glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil_);
    bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(former));
    if (!complete) throw std::runtime_error("this device can't draw into a texture");
}

RenderTexture::~RenderTexture() {
    glDeleteFramebuffers(1, &frame_);
    glDeleteRenderbuffers(1, &stencil_);
}

void RenderTexture::Draw(Node& node, Vec2 origin, bool clear) {
    int former = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former);
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    Renderer renderer;
    renderer.Begin(space_, texture_->Width(), texture_->Height());
    if (clear) {
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    }
    renderer.state.transform = Affine{1, 0, 0, 1, -origin.x, -origin.y};
    if (node.Parent()) renderer.state.transform = renderer.state.transform * node.Parent()->ToWorldTransform();
    node.Visit(renderer);
    renderer.End();
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(former));
}

PicturePtr RenderTexture::GetPicture() const {
    return std::make_shared<const Picture>(Picture{texture_, {0, 1, 1, -1}, space_});  // its rows run from the bottom
}

Pixels RenderTexture::Read() const {
    Pixels image(texture_->Width(), texture_->Height()), upright = image;
    int former = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former);
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(former));
    for (int y = 0; y < image.height; ++y)
        std::memcpy(upright.At(0, y), image.At(0, image.height - 1 - y), static_cast<size_t>(image.width) * 4);
    return upright;
}

Pixels Shot(Size pixels) {
    Engine& engine = TheEngine();
    if (!(engine.ScreenPixels() == pixels)) engine.SetScreen(pixels);
    Size visible = engine.VisibleSize();
    RenderTexture target(visible, pixels.width / visible.width);
    if (Node* scene = engine.RunningScene()) target.Draw(*scene);
    Pixels image = target.Read();
    for (size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;  // over black, as on a screen
    return image;
}

void SaveShot(const std::string& path, Size pixels) { WritePng(Shot(pixels), path); }

}  // namespace engine
