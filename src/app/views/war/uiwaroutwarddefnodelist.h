// A column of up to three teams before a gate. It can be reused after cleanUpTimeAry().
#pragma once
#include "app/views/war/uiwaroutwarddefnodeidle.h"

class UIWaroutwardDefNodeList final : public ViewBase {
  public:
    void updateTimeAry(const std::vector<script::Value>& items, int64_t page,
                       int64_t hidden = 0);  // `hidden`: battle team to leave out
    void cleanUpTimeAry();
    const script::Methods* ScriptMethods() const override;

    int64_t m_page = -1;
    std::vector<script::Value> timeAry;
    std::vector<UIWaroutwardDefNodeIdle*> posAtkList;

  private:
    void onCreate(CallArgs args) override;
    Members<engine::Node> ndPosAtk{*this, "ndPosAtk"};
    script::Value callback;
};
