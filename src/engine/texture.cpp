#include "engine/texture.h"

#include "engine/gl.h"

namespace engine {
namespace {
int count = 0;
size_t bytes = 0;
}  // namespace

Texture::Texture(Pixels image) : Texture(std::move(image), nullptr) {}

Texture::Texture(Pixels image, std::function<Pixels()> source)
    : width_(image.width), height_(image.height), image_(std::move(image)), source_(std::move(source)) {
    ++count;
    bytes += size_t{4} * width_ * height_;
}

Texture::~Texture() {
    --count;
    bytes -= size_t{4} * width_ * height_;
    if (id_ && generation_ == ContextGeneration()) glDeleteTextures(1, &id_);
}

int Texture::Count() { return count; }
size_t Texture::ByteCount() { return bytes; }

void Texture::SetSmooth(bool smooth) {
    smooth_ = smooth;
    dirty_ = true;
}

void Texture::Update(const Pixels& part, int x, int y) {
    if (!image_) throw std::logic_error("a texture that keeps no pixels can't be changed");
    image_.Copy(part, x, y);
    if (!id_ || dirty_ || generation_ != ContextGeneration()) {
        dirty_ = true;
        return;
    }
    glBindTexture(GL_TEXTURE_2D, id_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, part.pixels.data());
}

unsigned Texture::Id() {
    NeedContext();
    bool lost = id_ && generation_ != ContextGeneration();
    if (id_ && !lost && !dirty_) return id_;
    if (!id_ || lost) glGenTextures(1, &id_);
    generation_ = ContextGeneration();
    dirty_ = false;
    if (!image_ && source_) image_ = source_();
    glBindTexture(GL_TEXTURE_2D, id_);
    int filter = smooth_ ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    if (image_)
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, image_.pixels.data());
    if (source_) image_ = {};
    return id_;
}

}  // namespace engine
