#include "app/controls/component/viewcache.h"

#include "engine/rendertexture.h"

using namespace engine;

std::shared_ptr<Image> BuildCacheTex(Node& node) {
    Rect box = node.WorldBox();
    if (box.width <= 0 || box.height <= 0 || !node.Parent()) return nullptr;
    Size size{std::ceil(box.width), std::ceil(box.height)};
    RenderTexture texture(size);
    texture.Draw(node, {box.x, box.y});
    auto image = New<Image>(texture.GetPicture());
    // Drawn in the world's measure, shown in the parent's.
    Vec2 corner = node.Parent()->ToLocal({box.x, box.y}), other = node.Parent()->ToLocal({box.x + size.width, box.y + size.height});
    image->SetAnchor({0, 0});
    image->SetPosition(corner);
    image->SetScale((other.x - corner.x) / size.width, (other.y - corner.y) / size.height);
    return image;
}
