// Functions shared by the alliance's full-screen views.
#pragma once
#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/recordwait.h"
#include "app/controls/viewstack.h"
#include "app/models/alliancerequests.h"
#include "engine/button.h"
#include "engine/placement.h"
#include "packages/mvc/viewbase.h"
#include "rules/social/alliancemanager.h"

// Binds the close button, which leads to the root scene, and the back button,
// which leads to the previous screen if there is one.
inline void BindExitButtons(engine::Widget& close, engine::Widget& back, engine::Node& noBack) {
    close.OnClick([] { ViewStack.openBottom(); });
    back.OnClick([] { ViewStack.openTop(); });
    back.SetVisible(ViewStack.size() > 0);
    noBack.SetVisible(ViewStack.size() == 0);
}

// Opens the alliance that the player has just joined. Some servers send its records only on request.
inline void EnterOwnAlliance(engine::Node& owner) {
    const auto isKnown = [] { return OwnMembership() && OwnAlliance(); };
    const auto enter = owner.WeakCallback([] { AppStatic->enterScene("alliance.uialliancemain"); });
    if (isKnown()) return enter();
    ReqNewAlliance(owner.WeakCallback([=] { AwaitRecords(isKnown, enter, WaitMode::PlayerWaits); }));
}

// Adds a page to `place`. The page's layout is designed for the lowest supported screen height and stretches
// to fill `place`.
inline void AddPage(engine::Node& place, ViewBase& page) {
    engine::Node& layout = *page.getResourceNode();
    if (layout.GetSize().width <= 0) return PutInto(place, page.Self());
    EnsureSize(place);
    place.AddChild(page.Self());
    const engine::Length edge;
    for (engine::Node* part : {static_cast<engine::Node*>(&page), &layout})
        part->Place({.left = edge, .right = edge, .top = edge, .bottom = edge});
}
