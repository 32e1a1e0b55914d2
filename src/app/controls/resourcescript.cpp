// Gives scripts in the data access to resources: RES with its two parts, and the loader for the resources of
// views.
#include "app/controls/scriptmodule.h"
#include "base/log.h"
#include "engine/node.h"
#include "packages/mvc/viewresource.h"
#include "script/json.h"

namespace {

using script::Args;
using script::Field;
using script::Function;
using script::Method;
using script::Object;
using script::Table;
using script::Value;

// Converts a group to a table for scripts: its items by their names.
Value GroupTable(const ResGroup& group) {
    Table items = Table::New();
    for (const ResItem& item : group) items.Set(item.name, item);
    return items;
}
ResGroup GroupOf(const Value& value) {
    ResGroup group;
    for (const script::Entry& item : value.AsTable().Entries()) group.push_back(ResItem::From(item.value));
    return group;
}

// The last arguments of a script's call that loads a resource: whether to add a reference (true if omitted),
// a callback, and further arguments. The callback gets the resource's name and the further arguments.
struct LoadArguments {
    explicit LoadArguments(Args args) {
        if (!args[0].AsFunction()) {
            counts = args[0].IsNil() || args[0].IsTrue();
            args = args.From(1);
        }
        if (const Function function = args[0].AsFunction())
            loaded = [function, more = ListOf(args.From(1))](const std::string& name) {
                std::vector<Value> told{name};
                told.insert(told.end(), more.begin(), more.end());
                function.Call(Args(told.data(), told.size()));
            };
    }
    bool counts = true;
    ResLoaded loaded;
};

ResLoader::Progress ProgressOf(const Value& function) {
    return script::Convert<ResLoader::Progress>::From(function);
}

void LoadByPath(const std::string& path, const std::string& type, const LoadArguments& loading) {
    if (type != RES_TYPE::IMAGE) printError("only surpport image type for now!!");
    RES.loadCustomItem({path, type, path, "", "", ""}, loading.loaded, loading.counts);
}

const ScriptModule managerModule{
    "RES",
    {{"loadConfig", Method<&ResConfig::loadConfig>},
     {"parseConfig", Method<[](const Value& config) {
          RES.config.parseConfig(config.AsTable() ? script::WriteJson(config) : config.Text());
      }>},
     {"createGroup", Method<&ResConfig::createGroup>},
     {"getGroupByName", Method<[](const std::string& name) {
          const ResGroup* group = RES.config.getGroupByName(name);
          return group ? GroupTable(*group) : Value();
      }>},
     {"removeGroup", Method<&ResConfig::removeGroup>},
     {"hasRes", Method<&ResourceManager::hasRes>},
     {"loadRes", Method<&ResourceManager::loadRes, true>},
     {"loadResAsync",
      [](Object&, Args args) {
          const LoadArguments loading(args.From(1));
          RES.loadResAsync(args[0].Text(), loading.loaded, loading.counts);
      }},
     {"loadResByPath",
      [](Object&, Args args) { LoadByPath(args[0].Text(), args[1].Text(), LoadArguments(args.From(2))); }},
     {"loadCustomItem",
      [](Object&, Args args) {
          const LoadArguments loading(args.From(1));
          RES.loadCustomItem(ResItem::From(args[0]), loading.loaded, loading.counts);
      }},
     {"loadGroup",
      [](Object&, Args args) {
          const LoadArguments loading(args.From(1));
          RES.loadGroup(args[0].Text(), loading.loaded, loading.counts);
      }},
     {"loadGroupProgress",
      [](Object&, Args args) {
          const LoadArguments loading(args.From(2));
          RES.loadGroupProgress(args[0].Text(), ProgressOf(args[1]), loading.loaded, loading.counts);
      }},
     {"loadGroupSync", Method<&ResourceManager::loadGroupSync, true>},
     {"unloadRes", Method<[](const Value& item) {
          item.AsTable() ? RES.loader.unloadRes(ResItem::From(item)) : RES.unloadRes(item.Text());
      }>},
     {"unloadResAll", Method<&ResourceManager::unloadResAll>},
     {"dump", Method<&ResLoader::dump>}}};

const ScriptModule registryModule{"RES.ResConfig",
                                  {{"createCustomItem", Method<&ResConfig::createCustomItem>},
                                   {"getResItemInfo", Method<[](const std::string& name) {
                                        const ResItem* item = RES.config.getResItemInfo(name);
                                        return item ? Value(*item) : Value();
                                    }>},
                                   {"RES_TYPE", Field<[] {
                                        return Table::New({{"IMAGE", RES_TYPE::IMAGE},
                                                           {"SHEET", RES_TYPE::SHEET},
                                                           {"SKELETON", RES_TYPE::SKELETON},
                                                           {"BGM", RES_TYPE::BGM},
                                                           {"SE", RES_TYPE::SE}});
                                    }>}}};

// A kind of resource that a script loads. The script gives a table with the four functions that are called
// here.
class ScriptAnalyzer final : public ResAnalyzer {
  public:
    explicit ScriptAnalyzer(Table analyzer) : analyzer_(std::move(analyzer)) {}
    void loadItem(const ResItem& item) override { analyzer_.Func("loadItem")(analyzer_, item); }
    void loadItemAsync(const ResItem& item, Kept<void()> loaded) override {
        analyzer_.Func("loadItemAsync")(analyzer_, item, script::ToScript(loaded).first);
    }
    void unloadRes(const ResItem& item) override { analyzer_.Func("unloadRes")(analyzer_, item); }
    void dump() override { analyzer_.Func("dump")(analyzer_); }

  private:
    Table analyzer_;
};

const ScriptModule loaderModule{
    "RES.ResLoader",
    {{"setAnalyzer", Method<[](const std::string& type, const Table& analyzer) {
          RES.loader.setAnalyzer(type, std::make_shared<ScriptAnalyzer>(analyzer));
      }>},
     {"loadItem", Method<&ResLoader::loadItem, true>},
     {"loadItemAsync",
      [](Object&, Args args) {
          const LoadArguments loading(args.From(1));
          return Value(RES.loader.loadItemAsync(ResItem::From(args[0]), loading.loaded, loading.counts));
      }},
     {"loadGroup",
      [](Object&, Args args) {
          const LoadArguments loading(args.From(2));
          RES.loader.loadGroup(GroupOf(args[0]), args[1].Text(), nullptr, loading.loaded, loading.counts);
      }},
     {"loadGroupProgress",
      [](Object&, Args args) {
          const LoadArguments loading(args.From(3));
          RES.loader.loadGroup(GroupOf(args[0]), args[1].Text(), ProgressOf(args[2]), loading.loaded,
                               loading.counts);
      }},
     {"loadGroupSync", Method<[](const Value& group, const std::string&, bool counts) {
          RES.loader.loadGroupSync(GroupOf(group), counts);
      },
                              true>},
     {"unloadRes", Method<&ResLoader::unloadRes>},
     {"unloadGroup", Method<[](const Value& group) { RES.loader.unloadGroup(GroupOf(group)); }>},
     {"gc", Method<&ResLoader::gc>},
     {"dump", Method<&ResLoader::dump>}}};

// ---- resources of views

// Returns a function that calls the script's listener after each loaded tag, with all tags and the number of
// those that are done.
ViewResourceLoader::Progress ProgressOf(const std::vector<std::string>& tags, const Function& listener) {
    if (!listener) return nullptr;
    Table unique = Table::New(), items = Table::New();
    std::set<std::string> known;
    for (const std::string& tag : tags) {
        if (!known.insert(tag).second) continue;
        try {
            items.Append(ViewResourceLoader::GetResItem(tag));
            unique.Append(tag);
        } catch (const std::exception&) {  // the load logs it and continues without it
        }
    }
    return [listener, unique, items](int handled, int) {
        listener(Table::New({{"loadIdx", handled}, {"resTagAry", unique}, {"resItemAry", items}}));
    };
}

const ScriptModule viewsModule{
    "ViewResLoader",
    {{"Load", Method<[](const std::vector<std::string>& tags, const Function& listener) {
          const int key = ViewResLoader.Load(tags, ProgressOf(tags, listener));
          return key ? Value(key) : Value();
      }>},
     {"Unload", Method<&ViewResourceLoader::Unload>},
     {"LoadViewRes", Method<[](engine::Node& owner, const std::vector<std::string>& tags,
                               const Function& progress, const Kept<void()>& done) {
          ViewResLoader.LoadViewRes(owner, tags, ProgressOf(tags, progress), done);
      }>},
     {"GetViewResTagAry", Method<&ViewResourceLoader::GetViewResTagAry>},
     {"GetResItem", Method<&ViewResourceLoader::GetResItem>},
     {"makeCustomItem", Method<&ResConfig::makeCustomItem>}}};

}  // namespace
