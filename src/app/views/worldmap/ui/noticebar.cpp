#include "app/views/worldmap/ui/noticebar.h"

#include <deque>
#include <map>

#include "app/controls/layoutlook.h"
#include "engine/action.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/records/perplayer.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr double fade = 0.2;
constexpr float speed = 120;  // units per second

// Exists for the whole run, not per scene, so that each notice is shown once for each of its times.
struct Notices {
    std::map<int64_t, int64_t> due;
    std::deque<std::string> waiting;  // untranslated, since the player may choose another language

    void CollectDueNotices() {
        if (!waiting.empty()) return;
        int64_t now = ServerTime();
        for (const auto& notice : AllRecords<record::notice>()) {
            int64_t& next = due[notice->dataId()];
            int64_t interval = notice->intervalTime();
            bool first = next == 0 && notice->startTime() <= now;
            bool again = next != 0 && next < now && next < notice->endTime() && interval > 0;
            if (!first && !again) continue;
            // After an absence the notice is shown once, not once for each missed time.
            next = first ? now + interval : next + interval * (1 + (now - next) / interval);
            waiting.push_back(notice->content());
        }
    }
};
Notices& TheNotices() {
    static const PerPlayer<Notices> notices;
    return *notices;
}

}  // namespace

NoticeBar::NoticeBar(const Parts& parts) : parts_(parts) {
    for (Node* bar : {&parts_.bar, &*parts_.above}) {
        bar->SetVisible(false);
        bar->SetCascadeOpacity(true);
    }
    for (Node& text : parts_.texts) {
        auto lane = New<RichText>();
        lane->SetDefaults({.font = userFont, .fontSize = 20});
        lane->SetAnchor({0, 0.5f});
        lane->SetPosition(PositionIn(parts_.lanes, text));
        lane->SetVisible(false);
        parts_.lanes.AddChild(lane);
        freeLanes_.push_back(lane);
        text.SetVisible(false);
    }
}

void NoticeBar::Update() {
    TheNotices().CollectDueNotices();
    if (steps_ > 0) return;
    std::deque<std::string>& waiting = TheNotices().waiting;
    if (waiting.empty() || parts_.texts.Count() == 0) {  // a layout may have no lanes
        if (open_) Close();
        return;
    }
    if (!open_) Open();
    if (freeLanes_.empty()) return;
    std::shared_ptr<RichText> lane = freeLanes_.front();
    freeLanes_.erase(freeLanes_.begin());
    std::string text = waiting.front();
    waiting.pop_front();
    Run(lane, text);
}

void NoticeBar::Open() {
    open_ = true;
    for (Node* bar : {&parts_.bar, &*parts_.above}) {
        bar->SetVisible(true);
        bar->SetOpacity(0);
        bar->Run(FadeTo(fade, 255));
    }
}

void NoticeBar::Close() {
    ++steps_;
    parts_.bar.Run(Sequence({Wait(fade), Call([this] {
                                 parts_.bar.SetVisible(false);
                                 parts_.above->SetVisible(false);
                                 open_ = false;
                                 EndAnimationStep();
                             })}));
}

void NoticeBar::EndAnimationStep() {
    --steps_;
    Update();
}

// The next text starts when the end of this one has reached the last quarter of the lane.
void NoticeBar::Run(const std::shared_ptr<RichText>& lane, const std::string& text) {
    lane->SetText(localization.GetRichDesc(text));
    const float room = parts_.lanes.GetSize().width, width = lane->GetSize().width, y = lane->Position().y;
    lane->SetPosition(room, y);
    lane->SetVisible(true);
    ++steps_;
    lane->Run(Sequence({MoveTo((width + room * 3 / 4) / speed, {room / 4 - width, y}),
                        Call([this] { EndAnimationStep(); }), MoveTo(room / 4 / speed, {-width, y}),
                        Call([this, lane = lane.get()] {
                            lane->SetVisible(false);
                            freeLanes_.push_back(std::static_pointer_cast<RichText>(lane->Self()));
                        })}));
}
