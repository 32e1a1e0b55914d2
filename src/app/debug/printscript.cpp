// Access to printed lines and to the developer console for data scripts.
#include "app/controls/scriptmodule.h"
#include "app/debug/devconsole.h"
#include "app/debug/devprint.h"
#include "base/log.h"
#include "engine/engine.h"
#include "script/colors.h"

namespace {

using script::Function;
using script::Method;
using script::Table;
using script::Value;

// Tells scripts that new lines were printed. Any thread can print, so the listeners are called by the game
// thread, at most once per frame. Lines that the listeners print themselves don't trigger another call.
class PrintListeners {
  public:
    void Add(const Function& listener) {
        if (!std::exchange(started_, true))
            engine::TheEngine().scheduler.Every(0, [this](double) { CallListeners(); });
        listeners_.push_back(listener);
    }
    void Remove(const Function& listener) {
        if (const auto found = std::ranges::find(listeners_, listener); found != listeners_.end())
            listeners_.erase(found);
    }

  private:
    void CallListeners() {
        if (reported_ == DevPrint.CountPrinted()) return;
        for (const Function& listener : std::vector(listeners_))
            base::RunGuarded("print listener", [&] { listener(); });
        reported_ = DevPrint.CountPrinted();
    }
    std::vector<Function> listeners_;
    uint64_t reported_ = 0;
    bool started_ = false;
};
PrintListeners& Listeners() {
    static auto* listeners = new PrintListeners;
    return *listeners;
}

// Values that scripts attach to a line, by the line's number since the program's start. They are dropped
// together with the line.
Table NotesOf(int line) {
    static auto* notes = new std::map<uint64_t, Table>;
    const int amount = DevPrint.GetPrintAmount();
    if (line < 1 || line > amount) return {};
    const uint64_t before = DevPrint.CountPrinted() - static_cast<uint64_t>(amount);
    notes->erase(notes->begin(), notes->upper_bound(before));
    Table& kept = (*notes)[before + static_cast<uint64_t>(line)];
    if (!kept) kept = Table::New();
    return kept;
}

const ScriptModule printModule{
    "DevPrint",
    {{"AddListener", Method<[](const Function& listener) { Listeners().Add(listener); }>},
     {"RemoveListener", Method<[](const Function& listener) { Listeners().Remove(listener); }>},
     {"GetPrintAmount", Method<&PrintRing::GetPrintAmount>},
     {"GetPrintLog", Method<[](int line) -> Value {
          const auto printed = DevPrint.GetPrintLine(line);
          return printed ? Value(printed->log) : Value();
      }>},
     {"GetPrintLogColor", Method<[](int line) -> Value {
          const auto printed = DevPrint.GetPrintLine(line);
          return printed && printed->color ? Value(script::ColorTable(*printed->color)) : Value();
      }>},
     {"GetPrintInfo", Method<[](int line, const std::string& key) { return NotesOf(line)[key]; }>},
     {"SetPrintInfo", Method<[](int line, const std::string& key, const Value& value) {
          if (Table notes = NotesOf(line)) notes.Set(key, value);
      }>}}};

const ScriptModule consoleModule{"DevConsole",
                                 {{"SetDefaultPrintColor", Method<[](const Table& color) {
                                       DevPrint.defaultColor.reset();
                                       if (color) DevPrint.defaultColor = script::ReadColor(color);
                                   }>},
                                  {"IsOpen", Method<&DevConsoleGate::IsOpen>},
                                  {"Open", Method<&DevConsoleGate::Open>},
                                  {"Close", Method<&DevConsoleGate::Close>}}};

}  // namespace
