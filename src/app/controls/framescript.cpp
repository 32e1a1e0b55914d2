// Gives scripts in the data access to everyday services: rule constants, time, feedback, settings and sounds.
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/localconfig.h"
#include "app/controls/musicutil.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/servertimer.h"
#include "app/controls/timeutil.h"
#include "app/controls/touchlock.h"
#include "app/controls/waitingutil.h"
#include "rules/clock/synctimer.h"
#include "rules/tables/logicglobaldef.h"
#include "script/colors.h"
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
using Action = Kept<void()>;

// ---- rules and time

const ScriptModule rulesModule{"common", {{"LogicGlobalDef", Field<[] { return LogicGlobalDef.All(); }>}}};

// A function of Lua's "os" library, which uses the server's clock here.
Function OsFunction(const char* name) { return script::GetGlobal("os")[name].AsFunction(); }

const ScriptModule serverTimeModule{
    "common.SyncTimer",
    {{"GetServerTime", Method<[]() -> Results {
          const double now = SyncTimer.Now(), whole = std::floor(now);
          return {whole, now - whole};
      }>},
     {"GetLocalDate", Method<[](const Value& time) { return OsFunction("date")("*t", time); }>},
     {"GetLocalTime", Method<[](const Table& date) { return OsFunction("time")(date); }>}}};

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

// ---- messages to the player

// `colour` is a colour, or tells whether the message is a success.
void FloatMsgFromScript(const std::string& text, const Value& colour) {
    if (const Table own = colour.AsTable())
        FloatMsg(text, script::ReadColor(own));
    else
        colour.IsNil() ? FloatMsg(text) : FloatMsg(text, colour.IsTrue());
}

HintSide HintSideOf(const Value& direction) {
    static const std::map<std::string, HintSide> sides{
        {"LEFT", HintSide::Left}, {"UP", HintSide::Up}, {"RIGHT", HintSide::Right}, {"DOWN", HintSide::Down}};
    const auto side = sides.find(direction.Text());
    // Scripts may also give the side as a number.
    return side == sides.end() ? static_cast<HintSide>(direction.Int()) : side->second;
}

const ScriptModule sameFeedbackModule{
    "component", {{"baseUtil", Field<[] { return ScriptModule::Find("common.BaseUtil"); }>}}};
const ScriptModule feedbackModule{
    "common.BaseUtil",
    {{"FloatMsg", Method<&FloatMsgFromScript>},
     {"Alert",
      Method<[](const Value& parent, const std::string& text, const Action& ok, const std::string& okTitle) {
          return Alert(text, ok, okTitle, parent.As<Node>());
      }>},
     {"Confirm", Method<[](const Value& parent, const std::string& text, const Action& ok,
                           const Action& cancel, const std::string& okTitle, const std::string& cancelTitle,
                           const Value& skipTag, const Value& replaceTag) {
          return Confirm({text, ok, cancel, okTitle, cancelTitle, skipTag, replaceTag, parent.As<Node>()});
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
     {"HintAutoShow", Method<[](HintBase& hint, const Node& node) { HintAutoShow(hint, node); }>},
     {"LockTouch", Method<&LockTouch>},
     {"AddTimer", script::Calling<Method<&AddTimer>, 1>},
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
                                 {"SetEnvEffect", Method<[] {}>},  // does nothing: no ambient sounds exist
                                 {"PlayEffect", Method<&PlayEffect>},
                                 {"PreloadEffect", Method<&PreloadEffect>},
                                 {"UnloadAllEffects", Method<&UnloadAllEffects>}}};

}  // namespace
