// Icons on nodes, and nodes that clip their children by a picture.
#include "app/controls/colorutil.h"
#include "app/controls/portraitrecord.h"
#include "app/controls/portraitutil.h"
#include "base/format.h"
#include "base/log.h"
#include "engine/image.h"
#include "engine/picture.h"
#include "packages/resource/resource.h"

using engine::ClippingNode;
using engine::Image;
using engine::New;
using engine::Node;
using engine::NodePtr;

namespace {

struct IconState {
    std::string name, stencil;  // what the node should show now
    std::shared_ptr<Image> sprite, stencilSprite;
    std::shared_ptr<ClippingNode> clip;
    std::map<std::string, std::function<void()>> callbacks;
    LoadRecords records;
};

struct ClippingState {
    std::string name;
    std::shared_ptr<Image> stencil;
    std::shared_ptr<ClippingNode> clip;
    LoadRecords records;
};

// Heroes without a large picture show their small one, heroes without any picture a helmet.
std::string HeadIconOrFallback(const std::string& path) {
    static const std::string folder = "icon/head/", large = folder + "b";
    if (engine::ThePictures().Has(path)) return path;
    if (path.starts_with(large)) return HeadIconOrFallback(folder + path.substr(large.size()));
    // Logs a missing picture. An empty name isn't logged: it only means that the game's data don't know the
    // hero.
    if (path != folder + ".png") printFlaw("can't find picture %s", path);
    return folder + "0.png";
}

std::string IconPath(const std::string& icon, const IconOptions& options, bool stencil = false) {
    if (icon.empty() || options.exact || (icon[0] == '#' && !stencil)) return icon;
    const std::string path = "icon/" + icon + (stencil ? ".png" : options.ext);
    if (icon.starts_with("head/")) return HeadIconOrFallback(path);
    const bool isNone = icon.starts_with("skill/") && icon.ends_with("/0") &&  // the skill has no picture
                        !engine::ThePictures().Has(path);
    // A name that ends with "/" lacks its last part, because the data had no value for it.
    return isNone || icon.ends_with('/') ? std::string() : path;
}

// Registers a picture as a resource. For a frame of a sheet, this is the whole sheet.
void RegisterResource(const std::string& path) {
    if (path[0] != '#') {
        RES.config.createCustomItem(path, RES_TYPE::IMAGE, path);
        return;
    }
    std::string sheet = "spritesheets/" + path.substr(1, path.find('/') - 1);
    RES.config.createCustomItem(path, RES_TYPE::SHEET, sheet + ".plist", sheet + ".pvr.ccz");
}

void ShowPicture(Image& image, const std::string& path, engine::Vec2 anchor) {
    image.SetPicture(path[0] == '#' ? path.substr(1) : path);
    image.SetAnchor(anchor);
    image.SetVisible(true);
}

void RemoveNode(NodePtr node) {
    if (node) node->RemoveFromParent();
}

// Removes what a script has added to the previous icon: one node or a list.
void RemoveSubNodes(Node& node) {
    const script::Value hung = node.ScriptGet("iconSubNode");
    if (hung.IsNil()) return;
    RemoveNode(hung.As<Node>());
    for (const script::Entry& part : hung.AsTable().Entries()) RemoveNode(part.value.As<Node>());
    node.ScriptSet("iconSubNode", nullptr);
}

void Apply(Node& node, IconState& state, engine::Vec2 anchor) {
    RemoveSubNodes(node);
    if (!state.stencil.empty()) {
        if (!state.clip) {
            if (state.sprite) RemoveNode(std::exchange(state.sprite, nullptr));
            state.stencilSprite = New<Image>();
            state.clip = New<ClippingNode>(state.stencilSprite);
            state.clip->SetCascadeOpacity(true);
            node.AddChild(state.clip);
        }
        ShowPicture(*state.stencilSprite, state.stencil, anchor);
    } else if (state.clip) {
        RemoveNode(std::exchange(state.clip, nullptr));
        state.stencilSprite = state.sprite = nullptr;
    }
    if (state.name.empty()) {
        if (state.sprite) RemoveNode(std::exchange(state.sprite, nullptr));
    } else {
        if (!state.sprite) {
            state.sprite = New<Image>();
            (state.clip ? *state.clip : node).AddChild(state.sprite);
        }
        ShowPicture(*state.sprite, state.name, anchor);
    }
    ReapplyColorState(node);
    NodePtr kept = node.Self();
    auto callbacks = state.callbacks;
    for (auto& [key, function] : callbacks) function();
}

// Loads the resources and then calls `apply`, immediately if there is nothing to wait for.
void LoadPicturesThen(const std::vector<std::string>& paths, bool async, Kept<void()> apply) {
    for (const std::string& path : paths) RegisterResource(path);
    if (paths.empty()) return apply();
    if (!async) {
        for (const std::string& path : paths) RES.loadRes(path);
        return apply();
    }
    auto complete = [apply = std::move(apply)](const std::string&) { apply(); };
    if (paths.size() == 1) return RES.loadResAsync(paths[0], complete);
    std::string group = "PortraitUpdateIcon" + paths[0] + "_" + paths[1];
    RES.config.createGroup(group, paths);
    RES.loadGroup(group, complete);
}

}  // namespace

bool SetIcon(Node& node, const std::string& icon, const IconOptions& options) {
    auto& state = node.Attach<IconState>();
    std::string name = IconPath(icon, options), stencil = IconPath(options.stencil, options, true);
    if (name == state.name && stencil == state.stencil) return false;
    state.name = name;
    state.stencil = stencil;
    printInfo("node%s set to icon %s", node.Name(), name.empty() ? "nil" : name);

    std::vector<std::string> paths;
    for (const std::string& path : {name, stencil})
        if (!path.empty()) paths.push_back(path);
    LoadRecordPtr record = state.records.Begin(node, paths, [&state] {
        RemoveNode(state.clip ? NodePtr(state.clip) : NodePtr(state.sprite));
        state.clip = nullptr;
        state.sprite = state.stencilSprite = nullptr;
        state.name = state.stencil = "";
    });
    if (options.async && !paths.empty() && state.sprite) state.sprite->SetVisible(false);
    LoadPicturesThen(
        paths, options.async,
        [weak = std::weak_ptr<Node>(node.Self()), record, name, stencil, anchor = options.anchor] {
            NodePtr shown = weak.lock();
            auto* now = shown ? shown->Attached<IconState>() : nullptr;
            if (LoadRecords::KeepArtIfWanted(weak, *record,
                                             [&] { return now->name == name && now->stencil == stencil; }))
                Apply(*shown, *now, anchor);
        });
    return true;
}

void SetIconCompleteCallBack(Node& node, const std::string& key, std::function<void()> function) {
    node.Attach<IconState>().callbacks[key] = std::move(function);
}

NodePtr GetIconNode(const std::string& name, float scale, const std::string& stencilFile) {
    auto node = New<Node>();
    node->SetCascadeOpacity(true);
    node->SetScale(scale);
    Node* holder = node.get();
    if (!stencilFile.empty()) {
        auto clip = New<ClippingNode>(New<Image>(stencilFile));
        clip->SetCascadeOpacity(true);
        node->AddChild(clip);
        holder = clip.get();
    }
    SetIcon(*holder, name);
    return node;
}

ClippingNode* CreateClipping(Node& node, const std::string& stencilIcon, const IconOptions& options) {
    auto& state = node.Attach<ClippingState>();
    std::string path = options.exact ? stencilIcon : "icon/" + stencilIcon + options.ext;
    if (path == state.name) return nullptr;
    state.name = path;
    LoadRecordPtr record = state.records.Begin(node, {path}, [&state] { state.name.clear(); });
    if (!state.clip) {
        state.stencil = New<Image>();
        state.clip = New<ClippingNode>(state.stencil);
        state.clip->SetCascadeOpacity(true);
        node.AddChild(state.clip);
    }
    LoadPicturesThen({path}, options.async,
                     [weak = std::weak_ptr<Node>(node.Self()), record, path, anchor = options.anchor] {
                         NodePtr shown = weak.lock();
                         auto* now = shown ? shown->Attached<ClippingState>() : nullptr;
                         if (LoadRecords::KeepArtIfWanted(weak, *record, [&] { return now->name == path; }))
                             ShowPicture(*now->stencil, path, anchor);
                     });
    return state.clip.get();
}
