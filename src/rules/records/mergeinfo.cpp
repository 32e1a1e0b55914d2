#include "rules/records/mergeinfo.h"

#include <map>

namespace {

class MergedInfo : public script::Object {
  public:
    explicit MergedInfo(std::vector<script::Value> layers) : layers_(std::move(layers)) {}
    script::Value ScriptGet(std::string_view name) override {
        if (auto own = own_.find(name); own != own_.end()) return own->second;
        for (const script::Value& layer : layers_) {
            script::Value value = layer[name];
            if (!value.IsNil()) return value;
        }
        return name == "mergeAry" ? Layers() : script::Value();
    }
    void ScriptSet(std::string_view name, const script::Value& value) override {
        own_[std::string(name)] = value;
    }
    std::string ScriptName() const override { return "merged record"; }

  private:
    script::Table Layers() const {
        script::Table all = script::Table::New();
        for (const script::Value& layer : layers_)
            if (!layer.IsNil()) all.Append(layer);
        return all;
    }

    std::vector<script::Value> layers_;
    std::map<std::string, script::Value, std::less<>> own_;
};

}  // namespace

script::ObjectPtr MergeInfo(std::vector<script::Value> layers) {
    return std::make_shared<MergedInfo>(std::move(layers));
}
