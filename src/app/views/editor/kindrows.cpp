#include "app/views/editor/kindrows.h"

#include "app/views/editor/viewconfig.h"

using namespace engine;
using viewconfig::PropHeight;

void KindRows::Make(Vec2 kindTop, Vec2 paramsTop) {
    kind_ = New<PropertySelect>("type", "number", viewconfig::sideWidth, changeTag_);
    kind_->SetPosition(kindTop.x, kindTop.y - PropHeight);
    kind_->Find("type")->SetName("kind");  // some kinds have a parameter that is also named "type"
    page_.AddChild(kind_);
    AddLabel(page_, "params:", {paramsTop.x, paramsTop.y + PropHeight / 2});
    paramsTop_ = paramsTop;
}

void KindRows::Show(const script::Table& object) {
    kind_->Update(object, KindNumbers(kinds_), GetTemplateNames(kinds_));
    auto row = object ? kinds_.find(static_cast<int>(object.Int("type", -1))) : kinds_.end();
    if (row == kinds_.end()) {
        params_.Clear();
        curType_.reset();
        return;
    }
    if (curType_ != row->first) params_.Make(row->second.define, paramsTop_, 300);
    curType_ = row->first;
    if (!object.Has("params") && !row->second.define.empty())
        script::Table(object).Set("params", script::Table::New());
    params_.Show(object.Sub("params"));
}
