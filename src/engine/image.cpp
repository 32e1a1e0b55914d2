#include "engine/image.h"

namespace engine {

void Image::SetPicture(const std::string& name) {
    if (name.empty())
        SetPicture(PicturePtr());
    else
        SetPicture(ThePictures().Get(name));
    pictureName_ = name;
}

void Image::SetPicture(PicturePtr picture) {
    picture_ = std::move(picture);
    pictureName_.clear();
    if (picture_ && !sliced_) SetSize(picture_->size);
}

void Image::SetSlice(const Slice& slice) {
    slice_ = slice;
    sliced_ = true;
}

void Image::SetVisiblePart(const Rect& part) { part_ = part; }

void Image::Draw(Renderer& renderer) { DrawAtSize(renderer, GetSize()); }

void Image::DrawAtSize(Renderer& renderer, Size size) const {
    if (!picture_) return;
    Color color = Tint();
    const Picture& picture = ThePictures().VersionForWidth(
        *picture_, (sliced_ ? picture_->size.width : size.width) * renderer.PixelsPerUnit());
    const Rect& uv = picture.uv;
    if (!sliced_) {
        // The rest is transparent.
        Rect part = blend_ == Blend::Normal ? part_.Intersection(picture.ink) : part_;
        if (part.width <= 0 || part.height <= 0) return;
        Rect box{part.x * size.width, part.y * size.height, part.width * size.width,
                 part.height * size.height};
        Rect shown{uv.x + part.x * uv.width, uv.y + (1 - part.y - part.height) * uv.height,
                   part.width * uv.width, part.height * uv.height};
        return renderer.DrawQuad(picture.texture, box, shown, color, blend_);
    }
    // When the box is too small for the borders that normally keep their size, the borders shrink to fit.
    Size full = picture_->size;
    float fitX = std::min(1.f, size.width / std::max(0.01f, slice_.left + slice_.right));
    float fitY = std::min(1.f, size.height / std::max(0.01f, slice_.top + slice_.bottom));
    float x[] = {0, slice_.left * fitX, size.width - slice_.right * fitX, size.width};
    float y[] = {0, slice_.bottom * fitY, size.height - slice_.top * fitY, size.height};
    float u[] = {0, slice_.left / full.width, 1 - slice_.right / full.width, 1};
    float v[] = {1, 1 - slice_.bottom / full.height, slice_.top / full.height, 0};
    Vertex vertices[16];
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column)
            vertices[row * 4 + column] = {
                {x[column], y[row]}, {uv.x + u[column] * uv.width, uv.y + v[row] * uv.height}, color};
    static const auto indices = [] {
        std::array<uint16_t, 54> list{};
        size_t at = 0;
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3; ++column) {
                int corner = row * 4 + column;
                for (int index : {corner, corner + 1, corner + 5, corner, corner + 5, corner + 4})
                    list[at++] = static_cast<uint16_t>(index);
            }
        return list;
    }();
    renderer.DrawTriangles(picture.texture, vertices, indices, blend_);
}

void Image::CopyFrom(const Node& other) {
    const auto& sprite = static_cast<const Image&>(other);
    picture_ = sprite.picture_;
    pictureName_ = sprite.pictureName_;
    slice_ = sprite.slice_;
    sliced_ = sprite.sliced_;
    part_ = sprite.part_;
    blend_ = sprite.blend_;
    Widget::CopyFrom(other);
}

ColorLayer::ColorLayer(Color color, Size size) {
    SetTint(color);
    SetOpacity(color.a);
    SetSize(size);
}

void ColorLayer::Draw(Renderer& renderer) {
    renderer.DrawQuad(nullptr, {0, 0, GetSize().width, GetSize().height}, {0, 0, 1, 1}, Tint());
}

}  // namespace engine
