#include "app/views/editor/templatetab.h"

#include "app/controls/app.h"
#include "engine/engine.h"
#include "engine/palette.h"

using namespace engine;

void TemplateTab::onCreate(CallArgs) {
    tabs_ = New<TabRow>(viewconfig::TabSize);
    tabs_->SetPosition(0, viewconfig::listHeight);
    AddChild(tabs_);
    for (const NamedPage& page : pages_)
        tabs_->Add(page.name, [this](const std::string& name) { SelTab(name); });
    SelTab(pages_[0].name);
}

void TemplateTab::SelTab(const std::string& name) {
    for (const NamedPage& page : pages_)
        if (page.name == name) switch_.Show(page.view);
    tabs_->MarkSelected(name);
}

void TemplateEditView::onCreate(CallArgs) {
    SetAnchor({0, 0});
    SetSize(viewconfig::pageSize);
    SetScale(std::min(1.f, TheEngine().VisibleSize().width / GetSize().width));
    AddBackground(*this, {0, 0, viewconfig::pageSize.width, viewconfig::pageSize.height},
                  PaletteColor("night"));
    ViewPtr tab = AppStatic->createView(tab_);
    tab->SetAnchor({0, 0});
    tab->SetPosition(tabX_, 0);
    AddChild(tab);
    AddTextButton(*this, "save", {480, viewconfig::pageSize.height - viewconfig::TabSize.height / 2}, save_);
}
