// What scripts can use of the guide manager.
#include "app/controls/tab.h"
#include "app/models/guide/guidefilter.h"
#include "app/models/guide/guidemgr.h"

using script::Convert;
using script::Function;
using script::Value;

StepMatch::operator Value() const {
    if (!info) return {};
    const auto bring = [show = show](script::Args) { return show(), script::Results(); };
    return script::Table::New({{"name", name},
                               {"view", view},
                               {"info", info},
                               {"show", show ? Function::Native(bring) : Function()}});
}

StepMatch StepMatch::From(const Value& match) {
    if (match.IsNil()) return {};
    StepMatch read{match["name"].Text(), match["view"].As<engine::Node>(), match["info"].AsTable(),
                   Convert<std::function<void()>>::From(match["show"])};
    if (!read.view && !read.show) throw script::Error("a guide's step needs a view");
    return read;
}

const script::Methods* GuideMgr::ScriptMethods() const {
    using script::Field;
    using script::Method;
    static const script::Methods methods{
        {"Trigger", Method<&GuideMgr::Trigger>},
        {"_triggerNextFrame", Method<&GuideMgr::_triggerNextFrame>},
        {"_triggerRealGuide", Method<&GuideMgr::_triggerRealGuide>},
        {"PauseTrigger", Method<&GuideMgr::PauseTrigger>},
        {"OnGuideViewClose", Method<&GuideMgr::OnGuideViewClose>},
        {"OnPlotViewClose", Method<&GuideMgr::OnPlotViewClose>},

        {"GetGuideTmpl", Method<&GuideMgr::GetGuideTmpl>},
        {"AddClientGuide", Method<&GuideMgr::AddClientGuide>},
        {"TriggerClientGuide", Method<&GuideMgr::TriggerClientGuide>},
        {"TriggerGuide", Method<&GuideMgr::TriggerGuide>},
        {"_triggerGuideInfo", Method<&GuideMgr::_triggerGuideInfo>},
        {"_triggerGuideInfoByTmpl", Method<&GuideMgr::_triggerGuideInfoByTmpl>},
        {"_openGuide", Method<&GuideMgr::_openGuide>},
        {"_checkGuideInfoChange", Method<&GuideMgr::_checkGuideInfoChange>},
        {"_checkGuideInfoMatch", Method<&_checkGuideInfoMatch>},

        {"GetLsTempGuideTriggerTmpl", Method<&GuideMgr::GetLsTempGuideTriggerTmpl>},
        {"TriggerLsTempData", Method<&GuideMgr::TriggerLsTempData>},
        {"UseLsTempData", Method<&GuideMgr::UseLsTempData>},
        {"IsHaveDot", Method<&IsHaveDot>},

        {"IsFuncOpen", Method<&GuideMgr::IsFuncOpen>},
        {"SetFuncOpen", Method<&GuideMgr::SetFuncOpen>},
        {"_onFuncOpenChange", Method<[] { return Guides().funcs_->NextUnlock(); }>},
        {"TriggerFuncOpen", Method<[] { return Guides().funcs_->ShowNextUnlock(); }>},
        {"FuncChangeTag", Field<[] { return FuncChangeTag; }>},
        {"FuncDef_City", Field<FuncDef_City>},
        {"FuncDef_Transport", Field<FuncDef_Transport>},
        {"FuncDef_Hero", Field<FuncDef_Hero>},
        {"FuncDef_HomeWork", Field<FuncDef_HomeWork>},
        {"FuncDef_AimTask", Field<FuncDef_AimTask>},
        {"FuncDef_Tavern", Field<FuncDef_Tavern>},
        {"FuncDef_Barrack", Field<FuncDef_Barrack>},
        {"FuncDef_HeroTrain", Field<FuncDef_HeroTrain>},
        {"FuncDef_HeroSacrifice", Field<FuncDef_HeroSacrifice>},
        {"FuncDef_GatherWork", Field<FuncDef_GatherWork>},
        {"FuncDef_HeroExchange", Field<FuncDef_HeroExchange>},
        {"FuncDef_CountryShop", Field<FuncDef_CountryShop>},
        {"FuncDef_CountryWarShop", Field<FuncDef_CountryWarShop>},
        {"FuncDef_SoldierReset", Field<FuncDef_SoldierReset>},
        {"FuncDef_Arena", Field<FuncDef_Arena>},
    };
    return &methods;
}
