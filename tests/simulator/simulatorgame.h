// Opens the page of the battle simulator in the editor build, and records the lines that are printed.
#pragma once
#include "app/models/editor/simulator.h"
#include "base/log.h"
#include "editor/editorgame.h"
#include "script/script.h"

class SimulatorGame : public EditorGame {
  protected:
    void SetUp() override {
        EditorGame::SetUp();
        script::SetGlobal("IS_EDITOR", true);
        Simulator().init();
        former_ = base::SetPrintFunc([this](const std::string& line) { printed.push_back(line); });
    }
    void TearDown() override {
        base::SetPrintFunc(former_);
        script::SetGlobal("IS_EDITOR", {});
        Combats().field = nullptr;
        EditorGame::TearDown();
    }
    void OpenPage() { AppStatic->enterScene("editor.MainScene"); }
    bool Printed(const std::string& part) const {
        return std::any_of(printed.begin(), printed.end(),
                           [&](const std::string& line) { return line.find(part) != std::string::npos; });
    }

    std::vector<std::string> printed;

  private:
    base::PrintFunc former_;
};
