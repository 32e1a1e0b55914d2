// The server's notices, which run over the top of every map, one behind the other.
#pragma once
#include <vector>

#include "engine/richtext.h"

class NoticeBar {
  public:
    NoticeBar(engine::Node& bar, engine::Node& lanes, int count);
    void Update();  // takes what is due, and shows the next text when a lane is free

  private:
    void Open();
    void Close();
    void Run(const std::shared_ptr<engine::RichText>& lane, const std::string& text);
    void Ended();  // a step after which the next text may come

    engine::Node &bar_, &lanes_;
    std::vector<std::shared_ptr<engine::RichText>> free_;
    bool open_ = false;
    int steps_ = 0;  // that must end before the next text
};
