#include "tools/viewexamples.h"

#include <filesystem>
#include <fstream>

#include "base/files.h"
#include "engine/engine.h"
#include "engine/node.h"
#include "packages/mvc/viewclass.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "script/script.h"

namespace {

script::Value ReadArgument(const std::string& text) {
    if (text == "@") return engine::TheEngine().RunningScene()->Self();
    if (text == "()") return Callback([](CallArgs args) { return args.size() ? args[0] : script::Value(3); });
    if (text[0] == '{' || text[0] == '"' || text == "nil" || text == "true" || text == "false")
        return script::ReadLiteral(text);
    char* end = nullptr;
    double number = std::strtod(text.c_str(), &end);
    if (!*end) return number;
    size_t colon = text.find(':');
    if (colon == std::string::npos) return text;
    std::string tag = text.substr(0, colon), id = text.substr(colon + 1);
    if (tag.find('/') != std::string::npos) return Config(tag).Sub(std::atoi(id.c_str()));
    if (id == "*") {
        RecordList all = AllRecords(tag);
        return script::Table::List({all.begin(), all.end()});
    }
    RecordPtr record = id.empty() ? OneRecord(tag) : GetRecord(tag.c_str(), std::atoll(id.c_str()));
    if (!record) throw std::runtime_error("the world has no record " + text);
    return record;
}

// True if the node or one of its children covers the whole screen. Such views place their
// parts relative to the screen.
bool CoversScreen(const engine::Node& node, engine::Size screen) {
    const engine::Vec2 from = node.ToWorld({0, 0}),
                       to = node.ToWorld({node.GetSize().width, node.GetSize().height});
    return (from.Length() < 1 && to.Distance({screen.width, screen.height}) < 1) ||
           std::ranges::any_of(node.Children(),
                               [&](const engine::NodePtr& child) { return CoversScreen(*child, screen); });
}

std::multimap<std::string, std::string> ReadExamples(const char* letters) {
    std::multimap<std::string, std::string> examples;
    for (const auto& entry :
         std::filesystem::directory_iterator(base::Files::SourcePath("tests/views/examples"))) {
        std::ifstream lines(entry.path());
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            if (line.empty() || line[0] == '#') continue;
            const size_t blank = std::min(line.find(' '), line.size());
            const std::string name = line.substr(0, blank);
            if (!ViewClass::Find(name))
                throw std::runtime_error(
                    base::Format("%s:%d: there is no view %s", entry.path().string(), number, name));
            if (letters && line.find(letters) == std::string::npos) continue;
            examples.emplace(name, line.substr(std::min(blank + 1, line.size())));
        }
    }
    return examples;
}

}  // namespace

ViewArgs ReadViewArguments(const std::string& text) {
    ViewArgs values;
    std::string word;
    int depth = 0;
    bool quoted = false;
    for (char c : text + ' ') {
        if (c == '"') quoted = !quoted;
        if (!quoted) depth += (c == '{') - (c == '}');
        if (c != ' ' || quoted || depth > 0)
            word += c;
        else if (!word.empty())
            values.push_back(ReadArgument(std::exchange(word, "")));
    }
    return values;
}

std::multimap<std::string, std::string> ViewExamples() { return ReadExamples(std::getenv("ONLY")); }

std::string ViewExample(const std::string& name) {
    const auto examples = ReadExamples(name.c_str());
    const auto found = examples.find(name);
    if (found == examples.end()) throw std::runtime_error("tests/views/examples has no example of " + name);
    return found->second;
}

void AddToMiddle(engine::Node& scene, const ViewPtr& view) {
    if (view->Parent()) return;
    const engine::Size screen = scene.GetSize();
    const bool isPart = view->getResourceNode() || view->WorldBox().width < screen.width / 2;
    if (view->GetClass().autoLayout || !isPart || CoversScreen(*view, screen)) return scene.AddChild(view);
    auto place = engine::New<engine::Node>();  // some views move their own position
    scene.AddChild(place);
    place->AddChild(view);
    const engine::Node& root = view->getResourceNode() ? *view->getResourceNode() : *view;
    const engine::Size size = root.GetSize();
    place->SetPosition(engine::Vec2{screen.width / 2, screen.height / 2} -
                       root.ToWorld({size.width / 2, size.height / 2}));
}
