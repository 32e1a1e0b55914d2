// Shows the server's notices, which run one after the other across the top of every map.
#pragma once
#include <vector>

#include "engine/richtext.h"
#include "packages/mvc/scope.h"

class NoticeBar {
  public:
    struct Parts {
        engine::Node& bar;
        const Maybe<engine::Node>& above;  // shown and hidden together with the bar
        engine::Node& lanes;
        const Members<engine::Node>& texts;  // one for each lane
    };
    explicit NoticeBar(const Parts& parts);
    void Update();  // collects the notices that are due, and shows the next text if a lane is free

  private:
    void Open();
    void Close();
    void Run(const std::shared_ptr<engine::RichText>& lane, const std::string& text);
    void EndAnimationStep();  // call at the end of each animation that the next text waits for

    Parts parts_;
    std::vector<std::shared_ptr<engine::RichText>> freeLanes_;
    bool open_ = false;
    int steps_ = 0;  // running animations that the next text waits for
};
