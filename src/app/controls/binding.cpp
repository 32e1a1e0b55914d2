#include "app/controls/binding.h"

#include "app/controls/app.h"
#include "app/controls/fillwords.h"
#include "app/controls/pressaction.h"
#include "app/controls/viewfunctions.h"
#include "base/log.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "engine/layout.h"
#include "engine/loadingbar.h"
#include "engine/richtext.h"
#include "rules/tables/localization.h"

using engine::Node;
using engine::NodePtr;

namespace {

struct Directive {
    char kind;
    std::string parameter;
};

std::vector<Directive> ReadDirectives(const std::string& name) {
    std::vector<Directive> directives;
    if (name.empty() || !std::strchr("#@$", name[0])) return directives;
    for (char c : name) {
        if (std::strchr("#@$", c))
            directives.push_back({c, {}});
        else
            directives.back().parameter += c;
    }
    std::erase_if(directives, [](const Directive& directive) { return directive.parameter.empty(); });
    return directives;
}

std::vector<std::string> Split(const std::string& text) {
    std::vector<std::string> pieces{""};
    for (char c : text) {
        if (c == '_')
            pieces.emplace_back();
        else
            pieces.back() += c;
    }
    return pieces;
}

// Attached to a node: the updates that UpdateComponent runs for it.
struct BoundUpdates {
    struct Update {
        std::string tag, function;
        std::vector<std::string> parameters;
    };
    std::vector<Update> list;
};

auto& SpecialInits() {
    static auto* inits = new std::map<std::string, SpecialInit>;
    return *inits;
}

// Prepares a node of a bound layout: its opacity applies to its children, its position is rounded to whole
// units, and a button reacts to presses.
void PrepareNode(Node& node) {
    node.SetCascadeOpacity(true);
    node.SetPosition(std::floor(node.Position().x + 0.5f), std::floor(node.Position().y + 0.5f));
    if (auto* button = dynamic_cast<engine::Button*>(&node)) AddPressFeedback(*button);
}

// Gives a text a larger font at the same size on the screen. Texts inside a rich text or an edit box keep
// their font, because their parent measures them.
void Sharpen(Node& node) {
    auto* text = dynamic_cast<engine::Text*>(&node);
    if (!text || !text->Children().empty()) return;
    Node* parent = text->Parent();
    if (!dynamic_cast<engine::RichText*>(parent) && !dynamic_cast<engine::EditBox*>(parent))
        text->Sharpen(1.5f);
}

// Runs a special init for a node, and returns the node to show in its place. If the init fails, the error is
// logged and the node stays.
NodePtr RunSpecialInit(Scope& scope, const NodePtr& node, const std::string& name, ViewBase& view) {
    const auto init = SpecialInits().find(name);
    if (init == SpecialInits().end()) {
        printFlaw("can't find special init func %s at node %s", name, node->StoredName());
        return node;
    }
    try {
        return init->second(scope, node, name, view);
    } catch (const std::exception& error) {
        printFlaw("%s at node %s: %s", LayoutOf(*node), node->StoredName(), error.what());
        return node;
    }
}

// Binds a node, and returns the scope for the nodes below it. If two nodes have the same name, the first one
// is bound.
Scope& BindAs(const std::string& name, Scope& scope, const NodePtr& node) {
    const std::vector<std::string> pieces = Split(name);
    try {
        if (pieces.size() > 1) return scope.BindElement(pieces[0], std::atoi(pieces[1].c_str()), node);
        scope.Bind(name, node);
    } catch (const std::exception& error) {
        printFlaw("%s: %s", LayoutOf(*node), error.what());
    }
    return scope;
}

void BindSubtree(ViewBase& view, Scope& scope, const NodePtr& node) {
    PrepareNode(*node);
    NodePtr shown = node;  // the node, or its replacement if an "@" directive has returned one
    std::vector<std::string> names;
    for (const Directive& directive : ReadDirectives(node->StoredName())) {
        if (directive.kind == '#') {
            names.push_back(directive.parameter);
        } else if (directive.kind == '@') {
            const NodePtr other = RunSpecialInit(scope, shown, directive.parameter, view);
            // In "#name@init", the name binds the replacement. In "@init#name", it binds the original node.
            if (other && !names.empty()) shown = other;
        } else if (auto pieces = Split(directive.parameter); pieces.size() >= 2) {
            node->Attach<BoundUpdates>().list.push_back(
                {pieces[0], pieces[1], {pieces.begin() + 2, pieces.end()}});
        }
    }
    // A popup's close button closes the popup even if neither its layout nor its view says so. The view may
    // set another handler.
    if (view.GetClass().popup && names.size() == 1 && (names[0] == "btClose" || names[0] == "btnClose"))
        RunSpecialInit(scope, shown, "btCloseSecond", view);
    Scope* inner = &scope;
    for (const std::string& name : names) inner = &BindAs(name, *inner, shown);
    if (AppStatic->isTxtSharp) Sharpen(*shown);
    for (const NodePtr& child : std::vector(shown->Children())) BindSubtree(view, *inner, child);
}

script::Value ReadParameter(const std::string& spec, const script::Value& data, const std::string& where) {
    bool negated = spec.starts_with('~');
    size_t head = negated ? 2 : 1;
    char kind = spec.size() >= head ? spec[head - 1] : ' ';
    std::string field = spec.size() > head ? spec.substr(head) : std::string();
    script::Value value = data;
    if (!field.empty()) value = data[field];
    if (kind == 'b') value = value.IsTrue() != negated;
    if (kind == 's' && !negated) value = value.IsNil() ? script::Value("nil") : script::Value(value.Text());
    if (kind == 'n' && !negated) {
        double number = value.Number(std::nan(""));
        value = std::isnan(number) ? script::Value() : script::Value(number);
    }
    printInfo("%s param %s", where, value.Text());
    return value;
}

void Update(ViewBase& view, Node& node, const std::string& tag, const script::Value& data) {
    if (auto* updates = node.Attached<BoundUpdates>())
        for (const auto& update : std::vector(updates->list)) {
            if (update.tag != tag) continue;
            std::string where = base::Format("node %s func %s", node.StoredName(), update.function);
            std::vector<script::Value> values;
            for (const std::string& spec : update.parameters)
                values.push_back(ReadParameter(spec, data, where));
            const bool isOwnField = node.ScriptGet(update.function).type() == script::Type::Function;
            const bool isNodes = isOwnField || (FindViewFunction(update.function).IsNil() &&
                                                node.HasScriptFunction(update.function));
            if (isOwnField || !isNodes) values.insert(values.begin(), node.Self());
            script::Object& owner = isNodes ? node : view;
            if (!owner.HasScriptFunction(update.function)) {
                printFlaw("%s: can't find component update function %s at node %s", LayoutOf(node),
                          update.function, node.StoredName());
                continue;
            }
            try {
                owner.ScriptCall(update.function, {values.data(), values.size()});
            } catch (const std::exception& error) {
                printFlaw("%s at node %s: %s", LayoutOf(node), node.StoredName(), error.what());
            }
        }
    for (const NodePtr& child : std::vector(node.Children())) Update(view, *child, tag, data);
}

}  // namespace

void BindComponent(ViewBase& view) {
    if (view.getResourceNode()) BindSubtree(view, view, view.getResourceNode()->Self());
}

void RegisterSpecialInit(const std::string& name, SpecialInit init) {
    SpecialInits()[name] = std::move(init);
}

void UpdateComponent(ViewBase& view, const std::string& tag, const script::Value& data) {
    if (view.getResourceNode()) Update(view, *view.getResourceNode(), tag, data);
}

void SetLocalText(engine::Text& text, const std::vector<script::Value>& values) {
    text.SetText(FillWords(text.Template(), values));
}

void InstallViewBinding() {
    engine::TheLayoutHooks().text = [](const std::string& text) { return localization.GetDescChnOnly(text); };
    engine::TheLayoutHooks().closeButtons = {"btClose",   "btnClose",   "buttonClose", "btBack", "btnBack",
                                             "btnCancel", "btn_cancel", "cancel",      "btnOver"};
    TheViewHooks().loadLayout = engine::LoadLayout;
    TheViewHooks().layoutTextures = engine::LayoutPictures;
    TheViewHooks().bind = BindComponent;
    TheViewHooks().function = FindViewFunction;
}
