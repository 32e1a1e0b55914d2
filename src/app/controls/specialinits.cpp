// Special inits that layouts request with "@name" and that need no model. Models register their own
// (currencies, drops, costs).
#include "app/controls/specialinits.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/viewcache.h"
#include "base/log.h"
#include "engine/editbox.h"
#include "engine/othertext.h"

using namespace engine;

namespace {

NodePtr MakeAutoTable(const NodePtr& node) {
    auto list = New<AutoListView>(node->GetSize());
    list->SetAnchor({0, 0});
    list->SetPosition(0, 0);
    node->AddChild(list);
    list->Setup({.make = [view = list.get()]() -> NodePtr {
                     if (view->autoMake) return view->autoMake();
                     const script::Value maker = view->ScriptGet("autoCellViewName");
                     if (const script::Function make = maker.AsFunction())
                         return make().GetOrThrow<Node>().Self();
                     const std::string layout = maker.IsNil() ? view->autoCellViewName : maker.Text();
                     return layout.empty() ? New<Node>()
                                           : AppStatic->createView("base.view.uiemptyview", layout);
                 },
                 .update =
                     [view = list.get()](Node& cell, const script::Value& row, int index) {
                         if (view->autoUpdateFunc) return view->autoUpdateFunc(cell, row, index);
                         if (auto update = view->ScriptGet("autoUpdateFunc").AsFunction())
                             update(cell.Self(), row, index);
                     },
                 .touched =
                     [view = list.get()](const script::Value& row, int number, Node& cell) {
                         if (view->autoTouchFunc) return view->autoTouchFunc(row, number, cell);
                         if (auto touched = view->ScriptGet("autoTouchFunc").AsFunction())
                             touched(row, number, cell.Self());
                     }});
    return list;
}

// The union of the children's boxes, in the node's space.
std::optional<Rect> ChildrenBox(const Node& node) {
    std::optional<Rect> all;
    for (const NodePtr& child : node.Children()) all = all ? all->Union(child->Box()) : child->Box();
    return all;
}

void KeepMargins(Node& node, ViewBase& view) {
    auto before = ChildrenBox(node);
    Size size = node.GetSize();
    view.AfterCreate([&node, before, size] {
        auto after = ChildrenBox(node);
        if (before && after && dynamic_cast<Image*>(&node))
            node.SetSize(
                {size.width - before->width + after->width, size.height - before->height + after->height});
        node.ApplyPlacements();
    });
}

}  // namespace

void StarRow::Show(int64_t count) {
    Node& parent = *first_->Parent();
    while (std::ssize(stars_) < count) {
        NodePtr star = first_->Clone();
        star->SetPosition(start_ + spacing_ * static_cast<float>(stars_.size()), first_->Position().y);
        parent.AddChild(star);
        stars_.push_back(star);
    }
    for (size_t i = 0; i < stars_.size(); ++i) {
        stars_[i]->SetVisible(static_cast<int>(i) < count);
        if (centered_)
            stars_[i]->SetPosition(
                start_ + spacing_ * (static_cast<float>(i) - static_cast<float>(count - 1) / 2),
                first_->Position().y);
    }
}

void StarRow::Bind(Node& node, bool centered) {
    constexpr std::string_view prefix = "imgStar_";
    for (const NodePtr& child : node.Children()) {
        if (!child->StoredName().starts_with(prefix)) continue;
        first_ = child.get();
        spacing_ = std::strtof(child->StoredName().c_str() + prefix.size(), nullptr);
        start_ = child->Position().x;
        centered_ = centered;
        stars_ = {child};
        // Scripts call setStar with the count only, not with the node.
        const std::function<void(int)> show = [node = node.weak_from_this()](int count) {
            if (const auto row = std::static_pointer_cast<Node>(node.lock())) SetStar(*row, count);
        };
        node.ScriptSet("setStar", script::ToScript(show).first);
        return Show(0);
    }
    printFlaw("can't find autoStar sub component imgStar_space");
}

void SetStar(Node& node, int64_t count) {
    auto* row = node.Attached<StarRow>();
    if (row && row->IsBound()) row->Show(count);
}

void InstallSpecialInits() {
    auto add = [](const char* name, auto function) {
        RegisterSpecialInit(name,
                            [function](Scope& scope, const NodePtr& node, const std::string&,
                                       ViewBase& view) -> NodePtr { return function(scope, node, view); });
    };
    add("richText", [](Scope&, const NodePtr& node, ViewBase&) -> NodePtr {
        return dynamic_cast<RichText*>(node.get()) ? node : ReplaceWithRichText(dynamic_cast<Text&>(*node));
    });
    add("titleName", [](Scope&, const NodePtr& node, ViewBase&) {
        dynamic_cast<Text&>(*node).SetLetterSpacing(-2);
        return node;
    });
    add("editBox", [](Scope&, const NodePtr& node, ViewBase&) {
        if (!dynamic_cast<EditBox*>(node.get()))
            throw std::runtime_error("only a Field can be an edit box: " + node->StoredName());
        return node;
    });
    add("autoTableView", [](Scope&, const NodePtr& node, ViewBase&) { return MakeAutoTable(node); });
    add("autoStar", [](Scope&, const NodePtr& node, ViewBase&) {
        return node->Attach<StarRow>().Bind(*node, false), node;
    });
    add("autoStarCenter", [](Scope&, const NodePtr& node, ViewBase&) {
        return node->Attach<StarRow>().Bind(*node, true), node;
    });
    add("autoSize",
        [](Scope&, const NodePtr& node, ViewBase& view) { return KeepMargins(*node, view), node; });
    add("viewCache", [](Scope&, const NodePtr& node, ViewBase&) { return CacheView(*node), nullptr; });
    add("upscenebg", [](Scope&, const NodePtr& node, ViewBase&) {
        node->AddChild(AppStatic->createView("base.view.uiupscenebg"));
        return node;
    });
    add("btCloseSecond", [](Scope& scope, const NodePtr& node, ViewBase& view) {
        auto* popup = dynamic_cast<ViewBase*>(&scope);
        dynamic_cast<Widget&>(*node).OnClick([popup = popup ? popup : &view] { CloseSecondaryView(*popup); });
        return node;
    });
}
