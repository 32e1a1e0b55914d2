// The server's temporary triggers, and what data texts ask of the guide manager.
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "native/tags/session.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"

// The server sets temporary records that wait for their moment on the screen.
script::Value GuideMgr::TriggerLsTempData() {
    constexpr int pendingTrigger = 5, chapterReward = 3;
    auto fires = [](const script::Table& tmpl) {
        script::Function test = tmpl ? tmpl.Func("triggerFunc") : nullptr;
        return test && test().Truth();
    };
    auto open = [](const script::Table& tmpl) {
        if (script::Function action = tmpl.Func("openFunc")) action();
        return script::Value(true);
    };
    for (const RecordPtr& record : AllRecords("lsTempData", {{"type", pendingTrigger}})) {
        script::Table tmpl = Config("lstempguidetrigger", record->Int("param"));
        if (!fires(tmpl)) continue;
        UseLsTempData(record->dataId());
        return open(tmpl);
    }
    script::Table chapter = Config("lstempguidetrigger", chapterReward);
    return fires(chapter) ? open(chapter) : script::Value();
}

void GuideMgr::UseLsTempData(int64_t dataId) {
    MsgDelegate.SendSimpleMsg(MSG_TAG::Base_LsTempData, dataId);
    GetManager<PlayerDataMgr>().DeletePlayerData("lsTempData", dataId);
}

const script::Methods* GuideMgr::ScriptMethods() const {
    using script::Args;
    using script::Method;
    using script::Object;
    using script::Value;
    static const script::Methods methods{
        {"IsFuncOpen", Method<&GuideMgr::IsFuncOpen>},
        {"AddClientGuide", Method<&GuideMgr::AddClientGuide>},
        {"Trigger", Method<&GuideMgr::Trigger>},
        {"UseLsTempData", Method<&GuideMgr::UseLsTempData>},
        {"FindManager",  // nil while there is none of that name
         [](Object&, Args a) {
             return HasManager(a[0].Text()) ? Value(::FindManager(a[0].Text()).shared_from_this()) : Value();
         }},
        {"SearchUINode", [](Object&, Args a) { return Value(SearchUINode(a[0].Text())); }},
        {"FindShown",
         [](Object&, Args a) { return Value(::FindShown(a[0].Need<engine::Node>(), a[1].Text())); }},
        {"FindSceneView", [](Object&, Args a) { return Value(FindSceneView(a[0].Text())); }},
        {"IsHaveDot", [](Object&, Args a) { return Value(IsHaveDot(a[0].Text())); }},
        {"GetRule", [](Object&, Args a) { return Value(LogicGlobalDef.Number(a[0].Text())); }},
    };
    return &methods;
}
