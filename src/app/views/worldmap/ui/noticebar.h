// The server's notices, which run over the top of every map, one behind the other.
#pragma once
#include <vector>

#include "engine/richtext.h"
#include "packages/mvc/scope.h"

class NoticeBar {
  public:
    struct Parts {
        engine::Node& bar;
        const Maybe<engine::Node>& above;  // what else comes and goes with it
        engine::Node& lanes;
        const Members<engine::Node>& texts;  // one stands in each lane of the layout
    };
    explicit NoticeBar(const Parts& parts);
    void Update();  // takes what is due, and shows the next text when a lane is free

  private:
    void Open();
    void Close();
    void Run(const std::shared_ptr<engine::RichText>& lane, const std::string& text);
    void Ended();  // a step after which the next text may come

    Parts parts_;
    std::vector<std::shared_ptr<engine::RichText>> free_;
    bool open_ = false;
    int steps_ = 0;  // that must end before the next text
};
