#include "app/views/city/livenessbar.h"

#include "app/controls/keepcurrent.h"
#include "app/controls/letters.h"
#include "app/controls/tab.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/base/features.h"
#include "base/format.h"
#include "rules/war/livenessmgr.h"

void LivenessBar::Start() {
    static constexpr int chests = 3;
    lyActive->OnClick([] { OpenFeature("war.season.uiseason", chests); });
    Show(false);
}

void LivenessBar::Show(bool shows) {
    lyActive->SetVisible(shows);
    if (lyActive->IsVisible()) Refresh();
}

void LivenessBar::Refresh() {
    const KeepCurrent kept(*lyActive, [this] { Refresh(); });
    auto [value, ceiling] = TheLiveness().GetLivenessValue();
    SetSpriteFrameStr(*ndActive, base::Format("%d/%d", value, ceiling), {.spacing = -1});
    barActive->SetPercent(ceiling > 0 ? 100.f * static_cast<float>(value) / static_cast<float>(ceiling) : 0);
    dotActive->SetVisible(IsHaveDot("liveness.uilivenessbonus"));
    Guides().Trigger();
}
