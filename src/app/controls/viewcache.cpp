#include "app/controls/viewcache.h"

#include "engine/placement.h"
#include "engine/rendertexture.h"

using namespace engine;

std::shared_ptr<Image> BuildCacheTex(Node& node) {
    Rect box = node.WorldBox();
    if (box.width <= 0 || box.height <= 0 || !node.Parent()) return nullptr;
    Size size{std::ceil(box.width), std::ceil(box.height)};
    RenderTexture texture(size);
    texture.Draw(node, {box.x, box.y});
    auto image = New<Image>(texture.GetPicture());
    // The picture is drawn in world units, so it is scaled to the parent's units.
    Vec2 corner = node.Parent()->ToLocal({box.x, box.y}),
         other = node.Parent()->ToLocal({box.x + size.width, box.y + size.height});
    image->SetAnchor({0, 0});
    image->SetPosition(corner);
    image->SetScale((other.x - corner.x) / size.width, (other.y - corner.y) / size.height);
    return image;
}

std::shared_ptr<Canvas> CacheView(Node& node) {
    Rect box = node.WorldBox();
    Node* parent = node.Parent();
    if (box.width <= 0 || box.height <= 0 || !parent) return nullptr;
    auto canvas = New<Canvas>();
    // The canvas is as large as the parent, so that the node's placement still works.
    canvas->Place({.left = Length{}, .right = Length{}, .top = Length{}, .bottom = Length{}});
    parent->AddChild(canvas);
    node.Reparent(*canvas, node.Z());
    return canvas;
}
