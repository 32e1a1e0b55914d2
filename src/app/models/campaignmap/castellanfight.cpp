// The fight for a castellan's seat. The result arrives at once, the replay when the player wants to watch it.
#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/recordwait.h"
#include "app/controls/screenturn.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/screens.h"
#include "base/clock.h"
#include "base/mismatch.h"
#include "message/battles.h"
#include "record/warmap.h"
#include "rules/social/mailexparam.h"
#include "rules/war/warrecords.h"

namespace {

enum ValueType { Number = 1, Text, Boolean, Literal };

script::Value ParseValue(int64_t type, const std::string& text) {
    switch (type) {
        case Number: return script::Value(text).Number();
        case Boolean: return text == "true";
        default: return text;
    }
}

// Sets the value at a path such as "atkTeam.[1].level". A part in brackets is a numeric key.
script::Table& SetAtPath(script::Table& record, const std::string& path, int64_t type,
                         const std::string& text) {
    script::Table table = record;
    for (size_t begin = 0;;) {
        const size_t end = path.find('.', begin);
        const std::string part = path.substr(begin, end - begin);
        const bool isNumber = part.size() > 2 && part.front() == '[';
        const script::Key key =
            isNumber ? script::Key(static_cast<int64_t>(std::atoll(part.c_str() + 1))) : script::Key(part);
        if (end == std::string::npos) {
            if (type == Literal)
                table.Set(key, ReadMailExParam(text, table.Sub(key)));
            else
                table.Set(key, ParseValue(type, text));
            return record;
        }
        if (!table.Sub(key)) table.Set(key, script::Table::New());
        table = table.Sub(key);
        begin = end + 1;
    }
}

bool PlayerHoldsSeat(int64_t city) {
    const auto seat = CastellanSeatOf(city);
    return seat && seat->armyPlayerId() == PlayerId();
}

void CloseWaitView(const std::weak_ptr<CastellanWait>& view) {
    if (const auto shown = view.lock()) CloseSecondaryView(*shown);
}

}  // namespace

void WarNotices::OnCastellanFight(const std::string& refusal) {
    const std::shared_ptr<CastellanWait> waiting = castellan.waitView.lock();
    if (!waiting) return;
    if (!refusal.empty()) {
        TellPlayer(refusal, false);
        CloseWaitView(castellan.waitView);
        castellan.waitView.reset();
        return;
    }
    const auto skip = [this] {
        AskServer(request::War_CastellanFightConfirm{.cityId = castellan.cityId, .watches = false},
                  [this] { AwaitCastellanResult(); });
    };
    const auto watch = waiting->WeakCallback([this, view = waiting.get()] {
        AskServer(*view, request::War_CastellanFightConfirm{.cityId = castellan.cityId, .watches = true},
                  [this](const reply::War_CastellanFightConfirm& replay) { WatchCastellanFight(replay); });
    });
    const script::Value arguments[] = {castellan.heroData, 2, Callback(skip), Callback(watch)};
    waiting->onUpdate({arguments, std::size(arguments)});
}

void WarNotices::WatchCastellanFight(const reply::War_CastellanFightConfirm& replay) {
    if (!replay.fields)
        throw base::Mismatch("the record of the fight for city %d is missing", castellan.cityId);
    mailExItem = script::Table::New();
    for (const auto& [path, type, value] : *replay.fields) SetAtPath(mailExItem, path, type, value);
    const auto goBack = [this](const FieldPtr&) {
        ViewStack.openBottom();
        AwaitCastellanResult();
    };
    if (!Combats().PlayCombatCamera(mailExItem, goBack)) AwaitCastellanResult();
    CloseWaitView(castellan.waitView);
}

// Tells the player the result of the challenge once the seat's records show it. They can arrive after the
// reply, in any order. A player who has lost gets no records, so the wait ends after a few seconds.
void WarNotices::AwaitCastellanResult() {
    constexpr double patience = 5;
    const auto isKnown = [city = castellan.cityId, end = 0.0]() mutable {
        if (PlayerHoldsSeat(city)) return true;
        if (IsSeatContested(city)) return end = 0, false;
        const double now = base::TheClock().MonotonicTime();
        if (end == 0) end = now + patience;
        return now >= end;
    };
    AwaitRecords(isKnown,
                 [this] { ShowWhenScreenIsFree(ScreenPriority::News, [this] { ShowCastellanResult(); }); });
}

void WarNotices::ShowCastellanResult() {
    if (!PlayerHoldsSeat(castellan.cityId)) return TellPlayer("您没有夺得城主之位", false);
    constexpr int waiting = 1;
    AppStatic->createViewAs<CastellanWait>("war.uinationcityinforesponse", castellan.heroData, waiting)
        ->onUpdateTitle();
}
