// What each view name stands for. One descriptor for each view, in the view's own file, in an anonymous namespace:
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

// Nothing here is inherited by the views of derived classes.
struct ViewTraits {
    const char* layout = "";
    bool autoLayout = false;  // the layout's root is as large as the screen
    bool popup = false;  // stands over the running scene until its own buttons close it
    bool closesOutside = false;  // ... or a touch beside it
    bool parentFirst =
        false;  // like popups: texts name a parent before its arguments, and it finds its place itself
    int pool = 0;  // as many as the application's pool of this name holds
    const char* music = "";  // played while the view's scene is shown

    // Loaded before the view is built: while it already stands on the screen, or at once and then for good.
    std::initializer_list<ViewResource> resources = {};
    bool loadDirect = false;

    // Art that a door or a loading bar loads before the view is entered: resource tags ("cloud.png"), the needs of other
    // views ("app.views.worldmap.ui.uimain#view"), and what depends on the player's state.
    std::initializer_list<const char*> require = {};
    std::vector<std::string> (*requireMore)() = nullptr;
};

class ViewClass {
  public:
    using MakeView = ViewPtr (*)();
    ViewClass(const char* name, const ViewTraits& traits, MakeView make);
    ViewClass(const ViewClass&) = delete;

    static const ViewClass* Find(const std::string& name);  // null when no view has the name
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
