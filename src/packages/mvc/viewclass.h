// Views by name. Each view has one descriptor in its own file, in an anonymous namespace:
//
//     class UIGift final : public ViewBase { ... };
//     const ViewClass giftView{"demo.uigift", {.layout = "ui/demo/gift.csb"}, Make<UIGift>};
#pragma once
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

class ViewBase;
using ViewPtr = std::shared_ptr<ViewBase>;

// A picture, sprite sheet, skeleton or sound that is loaded before the view is built.
struct ViewResource {
    const char* name;
    const char* type;  // "image", "spritesheet", "skeleton", "bgmusic", "soundeffect"
    const char* url;
    const char* textures = "";
    const char* atlas = "";
};

// The settings in a view's descriptor. Views of derived classes don't inherit them.
struct ViewTraits {
    const char* layout = "";
    bool autoLayout = false;  // the layout's root gets the size of the screen
    bool popup = false;  // shown above the running scene until its own buttons close it
    bool closesOutside = false;  // a popup that is also closed by a touch outside
    // Scripts may pass a parent as the first argument, as they do for popups. The parent is ignored, because
    // the view chooses its own parent.
    bool parentFirst = false;
    int pool = 0;  // the size of the application's pool for this name, 0 for none
    const char* music = "";  // played while the view's scene is shown

    // Resources that are loaded before the view is built. Normally they load in the background, while the
    // view is already on the screen. With `loadDirect` they load at once and are never released.
    std::initializer_list<ViewResource> resources = {};
    bool loadDirect = false;

    // Art that a transition or loading bar loads before the view is entered: resource tags ("cloud.png"), the
    // art of other views ("app.views.worldmap.ui.uimain#view"), and art that depends on the player's state.
    std::initializer_list<const char*> require = {};
    std::vector<std::string> (*requireMore)() = nullptr;
};

class ViewClass {
  public:
    using MakeView = ViewPtr (*)();
    ViewClass(const char* name, const ViewTraits& traits, MakeView make);
    ViewClass(const ViewClass&) = delete;

    static const ViewClass* Find(const std::string& name);  // null if there is no such view
    static std::vector<std::string> Names();  // sorted

    const std::string name, layout, music;
    const bool autoLayout, popup, closesOutside, parentFirst, loadDirect;
    const int pool;
    const std::vector<ViewResource> resources;
    const std::vector<std::string> require;
    std::vector<std::string> (*const requireMore)();
    const MakeView make;
};

template <class T>
ViewPtr Make() {
    return ViewPtr(new T);
}
