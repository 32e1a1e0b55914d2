#pragma once
#include "engine/picture.h"
#include "engine/renderer.h"
#include "engine/widget.h"

namespace engine {

// The borders of a picture that keep their size when it is stretched, in design units.
struct Slice {
    float left = 0, right = 0, top = 0, bottom = 0;
    Slice() = default;
    Slice(float all) : left(all), right(all), top(all), bottom(all) {}
    Slice(float horizontal, float vertical)
        : left(horizontal), right(horizontal), top(vertical), bottom(vertical) {}
    bool operator==(const Slice&) const = default;
};

// Shows a picture that fills the node's box. Setting a picture gives the box the picture's size,
// unless the image is sliced.
class Image : public Widget {
  public:
    Image() = default;
    explicit Image(const std::string& picture) { SetPicture(picture); }
    explicit Image(PicturePtr picture) { SetPicture(std::move(picture)); }

    void SetPicture(const std::string& name);  // "": none
    void SetPicture(PicturePtr picture);
    const PicturePtr& GetPicture() const { return picture_; }
    const std::string& PictureName() const { return pictureName_; }
    void SetSlice(const Slice& slice);
    bool IsSliced() const { return sliced_; }
    // Shows only this part of the picture and box, each from 0 to 1 (progress bars).
    void SetVisiblePart(const Rect& part);
    void SetBlend(Blend blend) { blend_ = blend; }
    void Draw(Renderer& renderer) override;

  protected:
    NodePtr MakeEmptyCopy() const override { return New<Image>(); }
    void CopyFrom(const Node& other) override;
    void DrawAtSize(Renderer& renderer, Size size) const;  // draws into a box of another size

  private:
    PicturePtr picture_;
    std::string pictureName_;
    Slice slice_;
    bool sliced_ = false;
    Rect part_{0, 0, 1, 1};
    Blend blend_ = Blend::Normal;
};

using Sprite = Image;

// Fills the node's box with a colour, at the node's opacity.
class ColorLayer : public Node {
  public:
    ColorLayer() = default;
    ColorLayer(Color color, Size size);
    void Draw(Renderer& renderer) override;

  protected:
    NodePtr MakeEmptyCopy() const override { return New<ColorLayer>(); }
};

}  // namespace engine
