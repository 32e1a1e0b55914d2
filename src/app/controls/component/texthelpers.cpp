#include "app/controls/component/texthelpers.h"

#include "base/log.h"
#include "base/markup.h"
#include "base/utf8.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/linebreak.h"
#include "packages/resource/resource.h"
#include "rules/tables/localization.h"
#include "script/script.h"

using namespace engine;

namespace {

// The "}" that closes the expression which begins at `start`.
size_t ClosingBrace(const std::string& text, size_t start) {
    int depth = 1;
    for (size_t i = start; i < text.size(); ++i) {
        if (text[i] == '{') ++depth;
        if (text[i] == '}' && --depth == 0) return i;
    }
    throw std::runtime_error("wrong desc format cant find ${ end } at " + text);
}

script::Value Calculate(std::string expression, const std::map<std::string, double>& parameters) {
    if (size_t label = expression.find('#'); label != std::string::npos) expression.erase(0, label + 1);
    std::string names;
    std::vector<script::Value> values;
    for (const auto& [name, value] : parameters) {
        names += (names.empty() ? "" : ",") + name;
        values.push_back(value);
    }
    std::string source = "return function(" + names + ") return " + expression + " end";
    static auto* compiled = new std::unordered_map<std::string, script::Function>;
    script::Function& function = (*compiled)[source];
    try {
        if (!function || script::Value(function).IsNil())
            function = script::Compile(source, "description")().AsFunction();
    } catch (const script::Error&) {
        throw std::runtime_error("wrong desc format cant convert function " + source);
    }
    return function.Call({values.data(), values.size()});
}

}  // namespace

std::string ApplyDesc(const std::string& source, const std::map<std::string, double>& parameters) {
    std::string text = source;
    for (size_t open; (open = text.find("${")) != std::string::npos;) {
        size_t close = ClosingBrace(text, open + 2);
        std::string value = Calculate(text.substr(open + 2, close - open - 2), parameters).Text();
        text.replace(open, close + 1 - open, value);
    }
    return text;
}

std::string OnDarkGround(std::string markup) {
    constexpr std::string_view dark = "#008b00", light = "#6cbf74";
    for (size_t at = 0; (at = markup.find(dark, at)) != std::string::npos;)
        markup.replace(at, dark.size(), light);
    return markup;
}

std::string CheckLongString(const std::string& text, int limit, const std::string& suffix) {
    auto characters = base::Utf8Decode(text);
    if (static_cast<int>(characters.size()) <= limit) return text;
    auto size = static_cast<size_t>(std::max(0, limit - static_cast<int>(base::Utf8Decode(suffix).size())));
    while (size && size < characters.size() && !engine::MaySplit(characters[size - 1], characters[size]))
        ++size;  // a Thai vowel and its letter
    characters.resize(size);
    std::string cut;
    for (char32_t c : characters) base::Utf8Append(cut, c);
    return cut + suffix;
}

StringLength GetStringLen(const std::string& text) {
    StringLength length{0, 0};
    for (char32_t c : base::Utf8Decode(text)) {
        ++length.characters;
        length.width += c < 0x80 ? 1 : 2;
    }
    return length;
}

// ---- texts of pictures

namespace {
bool IsFace(const std::string& name) {
    constexpr int faces = 41;
    const bool isNumber = !name.empty() && name.size() <= 2 && name.find_first_not_of("0123456789") == std::string::npos;
    return isNumber && std::stoi(name) >= 1 && std::stoi(name) <= faces;
}
}  // namespace

// Other words in brackets stay as they are: alliances are written like that.
std::string ParseFace(const std::string& markup) {
    std::string parsed;
    size_t at = 0;
    for (size_t open; (open = markup.find('[', at)) != std::string::npos;) {
        size_t close = markup.find(']', open);
        if (close == std::string::npos) break;
        std::string name = markup.substr(open + 1, close - open - 1);
        parsed += markup.substr(at, open - at);
        if (!IsFace(name)) {
            parsed += '[';
            at = open + 1;
            continue;
        }
        parsed += "<image src=\"res/icon/face/" + name + ".png\"/>";
        at = close + 1;
    }
    return parsed + markup.substr(at);
}

std::string TypedText(const std::string& text) { return ParseFace(base::EscapeMarkup(text)); }

namespace {
struct SpriteText {
    std::vector<std::shared_ptr<Image>> slots;
};
}  // namespace

void SetSpriteFrameStr(Node& node, const std::string& text, float spacing, Vec2 anchor,
                       const std::string& prefix) {
    auto& slots = node.Attach<SpriteText>().slots;
    auto characters = base::Utf8Decode(text);
    float width = characters.empty() ? 0 : spacing * static_cast<float>(characters.size() - 1), height = 0;
    for (size_t i = 0; i < characters.size(); ++i) {
        if (i == slots.size()) {
            slots.push_back(New<Image>());
            node.AddChild(slots[i]);
        }
        auto picture =
            ThePictures().Find(prefix + std::to_string(static_cast<uint32_t>(characters[i])) + ".png");
        slots[i]->SetPicture(picture);
        slots[i]->SetSize(picture ? picture->size : Size{});
        slots[i]->SetVisible(true);
        width += slots[i]->GetSize().width;
        height = std::max(height, slots[i]->GetSize().height);
    }
    float x = -width * anchor.x;
    for (size_t i = 0; i < slots.size(); ++i) {
        if (i >= characters.size()) {
            slots[i]->SetVisible(false);
            continue;
        }
        Size size = slots[i]->GetSize();
        slots[i]->SetPosition(x + size.width / 2, size.height / 2 - height * anchor.y);
        x += size.width + spacing;
    }
}

void ForEachSpriteFrameSpr(Node& node, const std::function<void(Image&)>& function) {
    if (auto* text = node.Attached<SpriteText>())
        for (auto& slot : text->slots)
            if (slot->GetPicture()) function(*slot);
}

// ---- placing

namespace {
// The box of a node and all below it, in the parent's units around the node's position.
Rect MeasuredBox(const Node& node) {
    Size size = node.GetSize();
    Rect box{-node.Anchor().x * size.width, -node.Anchor().y * size.height, size.width, size.height};
    Vec2 origin{box.x, box.y};  // children are placed from the lower left corner
    for (const NodePtr& child : node.Children()) {
        Rect inner = MeasuredBox(*child);
        inner.x += child->Position().x + origin.x;
        inner.y += child->Position().y + origin.y;
        box = box.Union(inner);
    }
    return {box.x * node.ScaleX(), box.y * node.ScaleY(), box.width * node.ScaleX(),
            box.height * node.ScaleY()};
}
}  // namespace

void CenterWithParent(const std::vector<Node*>& nodes) {
    float total = 0;
    Node* parent = nullptr;
    for (Node* node : nodes) {
        if (!node->IsVisible()) continue;
        total += MeasuredBox(*node).width;
        parent = node->Parent();
    }
    if (!parent) return;
    float x = parent->GetSize().width / 2 - total / 2;
    for (Node* node : nodes) {
        if (!node->IsVisible()) continue;
        Rect box = MeasuredBox(*node);
        node->SetPosition(x - box.x, node->Position().y);
        x += box.width;
    }
}

namespace {

struct Switcher {
    std::vector<Alternative> list;
    size_t index = SIZE_MAX;
    NodePtr shown;
    double waited = 0;

    void Next() {
        for (size_t tries = 0; tries < list.size(); ++tries) {
            index = index + 1 < list.size() ? index + 1 : 0;
            if (!list[index].hasSomething()) continue;
            if (list[index].node != shown) Show(list[index].node);
            return;
        }
    }
    void Show(const NodePtr& chosen) {
        constexpr double fade = 0.3;
        for (const Alternative& other : list)
            if (other.node != shown) other.node->SetVisible(false);
        auto appear = [chosen] {
            chosen->SetOpacity(0);
            chosen->SetVisible(true);
            chosen->Run(FadeIn(fade));
        };
        if (shown) {
            shown->StopActions();
            shown->SetOpacity(255);
            shown->Run(Sequence({FadeOut(fade), Hide(), Call(appear)}));
        } else {
            appear();
        }
        shown = chosen;
    }
};

}  // namespace

void CompAutoSwitch(Node& node, std::vector<Alternative> alternatives) {
    bool first = !node.Attached<Switcher>();
    auto& switcher = node.Attach<Switcher>();
    switcher.list = std::move(alternatives);
    if (!first) return;
    switcher.Next();
    node.SetUpdate([&switcher](double elapsed) {
        switcher.waited += elapsed;
        if (switcher.waited <= 2.6) return;
        switcher.waited = 0;
        switcher.Next();
    });
}

void SetSpriteFrame(Image& image, const std::string& frame) {
    image.SetVisible(!frame.empty());
    if (!frame.empty()) image.SetPicture(localization.DoApplyPicResourceObject(frame));
}

std::shared_ptr<Skeleton> SetSimpleSkeleton(Node& parent, const std::string& folder) {
    ResItem item = RES.config.createCustomItem(folder, RES_TYPE::SKELETON, folder + "/skeleton.json",
                                               folder + "/skeleton.png", folder + "/skeleton.atlas");
    RES.loader.loadItem(item);
    auto skeleton = New<Skeleton>(item.url);
    skeleton->OnCleanup([item] { RES.loader.unloadRes(item); });
    parent.AddChild(skeleton);
    return skeleton;
}

std::shared_ptr<RadialProgress> CreateRadialProgress(Image& sprite) {
    auto progress = New<RadialProgress>(sprite);
    progress->SetAnchor(sprite.Anchor());
    progress->SetPosition(sprite.Position());
    progress->SetName(sprite.StoredName());
    Node* parent = sprite.Parent();
    int z = sprite.Z();
    sprite.RemoveFromParent();
    parent->AddChild(progress, z);
    return progress;
}
