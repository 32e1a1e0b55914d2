// Tests with the alliances of the lords that the server plays. The player is vice leader of the first one.
#pragma once
#include "app/controls/hintbase.h"
#include "app/controls/messagedelegate.h"
#include "engine/editbox.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "rules/tables/localization.h"
#include "support/neighbours.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

struct AllianceWorld : OnlineGame {
    void SetUp() override {
        dev::AddServerLords(server.realm);
        OnlineGame::SetUp();
        JoinFirstAlliance(server);
        SyncWorld();
    }
    // Sends a request as another player's client would. Returns the refusal, or an empty text.
    std::string RequestAs(const std::string& name, const TqrNetMsg& request) {
        std::string refusal = dev::Server::SendRequest(Other(name), request);
        SyncWorld();
        return refusal;
    }
    int64_t Id(const std::string& name) { return dev::RequireLordNamed(server.realm, name).playerId(); }
    dev::Lord& Other(const std::string& name) { return dev::RequireLordNamed(server.realm, name); }
    int RequestCount(int tag) { return server.requests[tag]; }
    record::guildmember& Member(int64_t player) {
        return World().FindOrThrow<record::guildmember>({.memPlayerId = player});
    }
    void LeaveOwn() {
        if (OwnMembership())
            dev::Server::SendRequest(*server.FirstLord(),
                                     request::Guild_Member{.playerId = PlayerId(), .operation = 1});
        SyncWorld();
    }
    void OpenTab(int number) {
        AppStatic->enterScene("alliance.uialliancemain", number);
        Step(0.5);
    }
    void Visit(int64_t alliance) {
        AppStatic->enterScene("alliance.uiallianceinfo", GetRecord<record::guild>(alliance));
        Step(0.3);
    }
    void ShowMember(int64_t player) {
        HintBase::CloseHint();
        Step(0.3);
        AppStatic
            ->createViewAs<HintBase>("alliance.hintmember",
                                     OneRecord<record::guildmember>({.memPlayerId = player}))
            ->ShowHint({400, 320});
        Step(0.4);
    }

    // Finds a node by its own name and by the name of a node above it, since several nodes on the screen may
    // have the same name.
    engine::Widget& In(const std::string& parent, const std::string& name) {
        return *FindWidgetIn(Find(parent), name);
    }
    std::string TextIn(const std::string& parent, const std::string& name) {
        return In(parent, name).ScriptText();
    }
    void Type(const std::string& field, const std::string& text) {
        auto& box = dynamic_cast<engine::EditBox&>(In(field, "editText"));
        box.SetText("");
        box.Type(text);
    }
    std::vector<double> chosen;
};
