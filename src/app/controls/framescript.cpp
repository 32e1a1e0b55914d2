// What data texts reach of the frame's everyday services: rule constants, time, feedback, settings and sounds.
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/localconfig.h"
#include "app/controls/musicutil.h"
#include "app/controls/scenestack.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/servertimer.h"
#include "app/controls/timeutil.h"
#include "app/controls/touchlock.h"
#include "app/controls/transutil.h"
#include "app/controls/viewstack.h"
#include "app/controls/waitingutil.h"
#include "base/format.h"
#include "engine/engine.h"
#include "rules/clock/synctimer.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/serialize.h"
#include "script/script.h"

namespace {

using engine::Node;
using script::Args;
using script::Field;
using script::Function;
using script::Method;
using script::Object;
using script::Results;
using script::Table;
using script::Value;
using Action = std::function<void()>;

// ---- texts

const ScriptModule textsModule{
    "common.localization",
    {{"GetDesc",
      [](Object&, Args args) { return localization.Describe(args[0].Text(), ListOf(args.From(1))); }},
     {"GetErrDesc", Method<[](int64_t code) { return GetDesc(base::Format("0x%X", code)); }>},
     {"GetDescChnOnly", Method<[](const std::string& text) { return localization.GetDescChnOnly(text); }>},
     {"GetHtmlDesc", Method<[](const std::string& text) { return localization.GetHtmlDesc(text); }>},
     {"GetZhNum", Method<[](int number) { return localization.GetZhNum(number); }>},
     {"GetUserFont", Method<[] { return userFont; }>},
     {"GetUserGreen", Method<&GetUserGreen>},
     {"GetUserRed", Method<&GetUserRed>},
     {"GetDeviceLanguageTag", Method<[] { return localization.GetDeviceLanguageTag(); }>},
     {"GetLanguageTag", Method<[] { return localization.GetLanguageTag(); }>},
     {"GetLanguageName", Method<[] { return localization.GetLanguageName(); }>},
     {"GetLanguageIndex", Method<[] { return localization.GetLanguageIndex(); }>},
     {"SetMultiLanguage", Method<[](const std::string& tag) { localization.SetMultiLanguage(tag); }>},
     {"DoApplyPicResourceObject",
      Method<[](const std::string& path) { return localization.DoApplyPicResourceObject(path); }>}}};

// Texts are read as data: what a table was sent must not become a function.
const ScriptModule serializerModule{
    "common.Serialize",
    {{"serialize", Method<[](const Value& value) { return Serialize.serialize(value); }>},
     {"unserialize", Method<[](const std::string& text) -> Value {
          try {
              return text.empty() ? Value() : script::ReadLiteral(text);
          } catch (const script::Error&) {
              return {};
          }
      }>}}};

// ---- rules and time

const ScriptModule rulesModule{
    "common",
    {{"LogicGlobalDef", Field<[] { return LogicGlobalDef.All(); }>},
     {"NOTIFY_TAG", Field<[] {
          return Table::New({{"PLAYERDATA_CHANGE", NOTIFY_TAG::PLAYERDATA_CHANGE},
                             {"BINDING_SUCCESS", NOTIFY_TAG::BINDING_SUCCESS},
                             {"COMBAT_START", NOTIFY_TAG::COMBAT_START},
                             {"COMBAT_END", NOTIFY_TAG::COMBAT_END},
                             {"COMBAT_REAL_START", NOTIFY_TAG::COMBAT_REAL_START}});
      }>}}};

Function OfOs(const char* name) {
    return script::GetGlobal("os")[name].AsFunction();
}  // as the server's clock has it

const ScriptModule serverTimeModule{
    "common.SyncTimer",
    {{"GetServerTime", Method<[]() -> Results {
          const double now = SyncTimer.Now(), whole = std::floor(now);
          return {whole, now - whole};
      }>},
     {"GetLocalDate", Method<[](const Value& time) { return OfOs("date")("*t", time); }>},
     {"GetLocalTime", Method<[](const Table& date) { return OfOs("time")(date); }>}}};

const ScriptModule timeTextsModule{
    "component.timeUtil",
    {{"FormatTime", Method<&FormatTime>},
     {"DescTime",
      Method<[](const std::string& format, int64_t seconds, bool skipZero, int maxUnits, const Table& words) {
          TimeWords options{skipZero, maxUnits};
          for (const script::Entry& word : words.Entries())
              options.words[word.key.Text()] = word.value.Text();
          return DescTime(format, seconds, options);
      }>},
     {"GetYMDT", Method<[](int64_t time) -> Results {
          const DayTime day = GetYMDT(time);
          return {day.year, day.month, day.day, day.seconds};
      }>},
     {"GetNextDayTime", Method<&GetNextDayTime>},
     {"FormatStrTime", Method<&FormatStrTime>},
     {"SetTimeCountDown", Method<[](Node& node, const Value& format, int64_t end, const Action& ended,
                                    const std::function<void(int64_t)>& tick) {
          const Function words = format.AsFunction();
          SetTimeCountDown(node,
                           words            ? TimeFormat([words](int64_t left) { return words(left).Text(); })
                           : format.IsNil() ? TimeFormat()
                                            : TimeFormat(format.Text()),
                           end, ended, tick);
      }>},
     {"StopTimeCountDown", Method<&StopTimeCountDown>}}};

// ---- what the player is told

void FloatByText(const std::string& text, const Value& success) {
    success.IsNil() ? FloatMsg(text) : FloatMsg(text, success.Truth());
}

HintSide HintSideOf(const Value& direction) {
    static const std::map<std::string, HintSide> sides{
        {"LEFT", HintSide::Left}, {"UP", HintSide::Up}, {"RIGHT", HintSide::Right}, {"DOWN", HintSide::Down}};
    const auto side = sides.find(direction.Text());
    return side == sides.end() ? static_cast<HintSide>(direction.Int()) : side->second;  // or its number
}

const ScriptModule sameFeedbackModule{
    "component", {{"baseUtil", Field<[] { return ScriptModule::Find("common.BaseUtil"); }>}}};
const ScriptModule feedbackModule{
    "common.BaseUtil",
    {{"FloatMsg", Method<&FloatByText>},
     {"Alert", Method<[](const Value&, const std::string& text, const Action& ok,
                         const std::string& okTitle) { return Alert(text, ok, okTitle); }>},
     {"Confirm", Method<[](const Value&, const std::string& text, const Action& ok, const Action& cancel,
                           const std::string& okTitle, const std::string& cancelTitle, const Value& skipTag,
                           const std::string& replaceTag) {  // false for no tag
          return Confirm({text, ok, cancel, okTitle, cancelTitle, skipTag.RawText(), replaceTag});
      }>},
     {"AlertImportant", Method<[](const std::string& text, const Action& ok) { AlertImportant(text, ok); }>},
     {"Announce", Method<&Announce>},
     {"HintString", Method<[](const std::string& text, Node& anchor, const Value& direction, float width) {
          HintString(text, anchor, HintSideOf(direction), width);
      }>},
     {"SetHintString",
      Method<[](engine::Widget& button, const std::string& text, Node& anchor, const Value& direction,
                float width) { SetHintString(button, text, anchor, HintSideOf(direction), width); }>},
     {"HintTitleString", Method<&HintTitleString>},
     {"HintAutoShow", Method<&HintAutoShow>},
     {"LockTouch", Method<&LockTouch>},
     {"AddTimer", Method<&AddTimer>},
     {"RemoveTimer", Method<&RemoveTimer>},
     {"LoadClientCfg", Method<[](const std::string& key) { return ClientConfig.GetConfig(key); }>},
     {"SaveClientCfg",
      Method<[](const std::string& key, const Value& value) { ClientConfig.SetConfig(key, value); }>}}};

const ScriptModule savedSettingsModule{
    "common.LocalConfig",
    {{"GetConfig", Method<[](const std::string& key) { return LocalConfig.GetConfig(key); }>},
     {"SetConfig",
      Method<[](const std::string& key, const Value& value) { LocalConfig.SetConfig(key, value); }>}}};

const ScriptModule waitingModule{
    "component.waitingUtil",
    {{"StartWait", Method<[](const std::string& tag) { StartWait(tag.empty() ? "default" : tag); }>},
     {"StopWait", Method<[](const std::string& tag) { StopWait(tag.empty() ? "default" : tag); }>},
     {"isWaiting", Field<&IsWaiting>}}};

const ScriptModule soundsModule{"component.musicUtil",
                                {{"EnableBGM", Method<&EnableBGM>},
                                 {"EnableSound", Method<&EnableSound>},
                                 {"bgmEnabled", Field<&IsBGMEnabled>},
                                 {"soundEnabled", Field<&IsSoundEnabled>},
                                 {"PlayEffect", Method<&PlayEffect>},
                                 {"PreloadEffect", Method<&PreloadEffect>},
                                 {"UnloadAllEffects", Method<&UnloadAllEffects>}}};

// ---- scenes

const ScriptModule viewStackModule{
    "common.ViewStack",
    {{"size", Method<[] { return ViewStack.size(); }>},
     {"pushView", Method<[](const Action& reopen) { ViewStack.pushView(reopen); }>},
     {"popView", Method<[] { ViewStack.popView(); }>},
     {"openTop", Method<[] { ViewStack.openTop(); }>},
     {"openBottom", Method<[] { ViewStack.openBottom(); }>}}};

const ScriptModule transitionsModule{
    "component.transUtil",
    {{"IsTransitionScene", Method<[] { return TransUtil.IsTransitionScene(); }>},
     {"TransitionScene",
      [](Object&, Args args) {  // the transition is the one that the scene is registered with
          if (!TransUtil.IsTransitionScene()) scenestack.EnterScene(args[1].Text(), ListOf(args.From(2)));
      }}}};

}  // namespace
