#include "designer/designersworld.h"

#include <unistd.h>

#include <filesystem>
#include <regex>
#include <set>

#include "app/controls/hintbase.h"
#include "app/controls/scenestack.h"
#include "base/files.h"
#include "devserver/newlord.h"
#include "script/script.h"
#include "support/neighbours.h"
#include "support/taps.h"
#include "tools/viewexamples.h"

using engine::TheEngine;

namespace {

constexpr const char* changes = "tests/designer/world/";

std::vector<script::Table> Features() {
    std::set<std::string> files;
    for (const auto& file : std::filesystem::directory_iterator(base::Files::SourcePath(changes)))
        files.insert(file.path());
    std::vector<script::Table> features;
    for (const std::string& file : files)
        features.push_back(script::Compile(*base::Files::ReadPath(file), file)().AsTable());
    return features;
}

std::vector<std::string> FilesOf(const std::string& table) {
    if (!table.ends_with('/')) return {"config/" + table + ".lua"};
    std::vector<std::string> files;
    for (const std::string& row : base::TheFiles().List("config/" + table))
        files.push_back("config/" + table + row);
    return files;
}

// Returns the text of a table with a change applied to it. The text is wrapped instead of edited, so that
// several features can change the same table.
std::string Changed(const std::string& text, const std::string& change) {
    return "return (function() local t = (function() " +
           (text.starts_with("return") ? text : "return " + text) + "\nend)()\n" + change +
           "\nreturn t end)()";
}

std::string Replaced(std::string text, const script::Value& change) {
    if (const script::Function function = change.AsFunction()) return function(text).Text();
    for (const script::Table& pair : change.AsTable().Rows()) {
        const std::string from = pair.Text(1), gap = "...";
        const size_t cut = std::min(from.find(gap), from.size());
        const std::string first = from.substr(0, cut),
                          last = from.substr(std::min(cut + gap.size(), from.size()));
        const size_t start = text.find(first), end = text.find(last, start + first.size());
        if (std::max(start, end) == std::string::npos) throw std::runtime_error("there is no " + from);
        text.replace(start, end + last.size() - start, pair.Text(2));
    }
    return text;
}

struct Folder {
    const std::string path =
        std::filesystem::temp_directory_path() / ("designer_" + std::to_string(getpid()));
    Folder() {
        std::filesystem::remove_all(path);
        std::filesystem::create_directories(path);
        base::TheFiles().AddSearchPath(path, true);
    }
    ~Folder() { std::filesystem::remove_all(path); }
    void Write(const std::string& file, const std::string& text) const {
        base::Files::WritePath(path + "/" + file, text);
        base::TheFiles().ForgetFoundPaths();
    }
};

}  // namespace

std::string DesignersFiles::misfits;

DesignersFiles::DesignersFiles() {
    static std::unique_ptr<Folder> filled;
    if (filled) return;
    auto folder = std::make_unique<Folder>();
    std::set<std::string> missing;
    for (const script::Table& feature : Features()) {
        for (const auto& [table, change] : feature.Sub("tables").Entries())
            for (const std::string& file : FilesOf(table.Text()))
                if (change.type() == script::Type::Text)
                    folder->Write(file, Changed(base::TheFiles().Read(file).value_or("{}"), change.Text()));
                else
                    missing.insert(file);
        for (const auto& [name, change] : feature.Sub("files").Entries()) {
            try {
                folder->Write(name.Text(), Replaced(base::TheFiles().Read(name.Text()).value(), change));
            } catch (const std::exception& error) {
                misfits += name.Text() + ": " + error.what() + "\n";
            }
        }
    }
    base::TheFiles().HideFiles(missing);
    filled = std::move(folder);
}

void DesignersWorld::SetUp() {
    OnlineGame::SetUp();
    FillViews(server);
    for (const script::Table& feature : Features()) dev::AddRows(*server.FirstLord(), feature.Sub("records"));
    SyncWorld();
}

bool DesignersWorld::IsExpected(const std::string& error) const {
    static const std::regex expected(
        "data template not exist|global 'nothing'|no obstacle 90_90|no war map|picture campaign/no(body|farm)|field 'none'|near '|can't find (guildLv|GrowPlan)|cant (find liveness|config payment)|devotereward/\\d.lua is empty|isn't a language file");
    return std::regex_search(error, expected);
}

void DesignersWorld::Play(const std::string& name, const std::string& arguments) {
    const auto scene = engine::New<engine::Scene>("test");
    TheEngine().RunScene(scene);
    const ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
    if (auto* hint = dynamic_cast<HintBase*>(view.get()))
        hint->ShowHint({400, 320});
    else
        AddToMiddle(*scene, view);
    Step(0.3);
    std::vector<engine::Vec2> places;
    FindTaps(*scene, places);
    constexpr size_t most = 8;
    for (size_t i = 0; i < std::min(places.size(), most) && TheEngine().RunningScene() == scene.get(); ++i)
        TapAt(places[i]);
    RunUntil([] { return !scenestack.IsChanging(); });
}
