#include "rules/records/mergeinfo.h"

#include <map>

#include "rules/records/makerecord.h"

namespace {

// Reads each field from the first layer that has it.
class Layers {
  public:
    explicit Layers(std::vector<script::Value> layers);
    ~Layers();
    script::Value Get(std::string_view name) const;
    void Set(std::string_view name, const script::Value& value);

  private:
    std::vector<script::Value> layers_;
    std::map<std::string, script::Value, std::less<>> own_;
};

Layers::Layers(std::vector<script::Value> layers) : layers_(std::move(layers)) {}
Layers::~Layers() = default;

script::Value Layers::Get(std::string_view name) const {
    if (auto own = own_.find(name); own != own_.end()) return own->second;
    for (const script::Value& layer : layers_) {
        script::Value value = layer[name];
        if (!value.IsNil()) return value;
    }
    if (name != "mergeAry") return {};
    script::Table all = script::Table::New();
    for (const script::Value& layer : layers_)
        if (!layer.IsNil()) all.Append(layer);
    return all;
}

void Layers::Set(std::string_view name, const script::Value& value) { own_[std::string(name)] = value; }

// The base class is a plain script object or a record.
template <class Base>
class Merged : public Base {
  public:
    template <class... BaseArgs>
    explicit Merged(const std::vector<script::Value>& layers, const BaseArgs&... base)
        : Base(base...), layers_(layers) {}
    script::Value ScriptGet(std::string_view name) override { return layers_.Get(name); }
    void ScriptSet(std::string_view name, const script::Value& value) override { layers_.Set(name, value); }
    std::string ScriptName() const override { return "merged record"; }

  private:
    Layers layers_;
};

// Used if one of the layers is a record, so that functions that need a record can use the merged one.
template <class Kind>
class MergedRecord final : public Merged<Kind> {
  public:
    MergedRecord(const std::vector<script::Value>& layers, const RecordPtr& record)
        : Merged<Kind>(layers, record->schema(), record->dataId()), record_(record) {}
    const Datum* Find(std::string_view name) const override { return record_->Find(name); }
    void Write(std::string_view name, const Datum& value) override { record_->Set(name, value); }

  private:
    const RecordPtr record_;
};

}  // namespace

script::ObjectPtr MergeInfo(const std::vector<script::Value>& layers) {
    for (const script::Value& layer : layers)
        if (const RecordPtr record = layer.As<Record>())
            return MakeRecord<MergedRecord>(record->tag(), layers, record);
    return std::make_shared<Merged<script::Object>>(layers);
}
