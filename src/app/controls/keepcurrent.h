// A screen is drawn again when a record changes that it has read: once a frame at most, and only while it is shown.
//
//     void Refresh() {
//         const KeepCurrent kept(*this, [this] { Refresh(); });
//         lbCoin->SetText(NeedPlayer()->Text("coin"));
//     }
//
// What is read from that line to the end of its block counts, whoever has called the function. It lasts as long as the node's
// work. A drawing within keeps itself current, and leaves the one around it alone.
#pragma once
#include <functional>
#include <memory>
#include <source_location>

#include "engine/node.h"
#include "rules/records/readtags.h"

class [[nodiscard]] KeepCurrent {
  public:
    KeepCurrent(engine::Node& owner, std::function<void()> again,
                std::source_location where = std::source_location::current());
    ~KeepCurrent();
    KeepCurrent(const KeepCurrent&) = delete;

    struct Drawing;
    // What a drawing makes piece by piece, as a list fills rows that come into view: the later pieces read for it, too.
    class Pieces {
      public:
        void Draw(const std::function<void()>& piece);

      private:
        std::weak_ptr<Drawing> drawing_;
    };

  private:
    std::shared_ptr<Drawing> drawing_;
    std::shared_ptr<Drawing> outer_;
    ReadTags read_;
};
