// Replaces the game's own layouts by others, as an artist does.
#pragma once
#include "app/controls/app.h"
#include "base/files.h"

class ChangedLayouts {
  public:
    ChangedLayouts() { base::TheFiles().AddSearchPath(folder_); }
    ~ChangedLayouts() {
        Restore();
        base::Files::RemovePath(folder_);
    }
    ChangedLayouts(const ChangedLayouts&) = delete;

    static std::string Text(const std::string& layout) { return base::TheFiles().Read(layout).value_or(""); }
    void Put(const std::string& layout, const std::string& text) {
        static int number = 0;  // each layout gets a new name, because layouts are cached by name
        const std::string name = "ui/changed/" + std::to_string(++number);
        base::Files::WritePath(folder_ + "/" + name + ".xml", text);
        changed_[layout] = name + ".csb";
        Show(true);
    }
    void Mark(const std::string& layout, const std::string& node, const std::string& property) {
        std::string text = Text(layout);
        const std::string name = "name=\"" + node + "\"", mark = " property=\"";
        const size_t at = text.find(name) + name.size();
        if (text.compare(at, mark.size(), mark) == 0)  // replaces the previous mark
            text.erase(at, text.find('"', at + mark.size()) + 1 - at);
        text.insert(at, mark + property + "\"");
        Put(layout, text);
    }
    // Removes all "new" marks, and adds the elements `more` to the root.
    void Unmark(const std::string& layout, const std::string& more = "") {
        std::string text = Text(layout);
        const std::string mark = " property=\"new\"";
        for (size_t at; (at = text.find(mark)) != std::string::npos;) text.erase(at, mark.size());
        Put(layout, text.insert(text.rfind("</"), more));
    }
    void Add(const std::string& layout, const std::string& more) {
        std::string text = Text(layout);
        Put(layout, text.insert(text.rfind("</"), more));
    }
    void Show(bool shown) {
        base::TheFiles().SetVariants(shown ? changed_ : std::map<std::string, std::string>());
        AppStatic->ClearConstView();  // drops views that were made of the previous layouts
    }
    void Restore() {
        changed_.clear();
        Show(false);
    }

  private:
    std::map<std::string, std::string> changed_;
    const std::string folder_ = base::TheFiles().WritablePath() + "changed";
};
