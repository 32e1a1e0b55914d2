// Draws a screen again when a record changes that it has read, or when time changes an answer that
// servertime.h has given it: at most once per frame, and only while it is shown.
//
//     void Refresh() {
//         const KeepCurrent kept(*this, [this] { Refresh(); });
//         lbCoin->SetText(std::to_string(PlayerRecord()->coin()));
//     }
//
// Every record that is read while `kept` exists counts, no matter which code has called Refresh. Updates end
// when the node is cleaned up. A KeepCurrent inside another one updates only its own part. A redraw that
// sends a request and makes the player wait for the reply is reported as an error.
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
    // For parts that are drawn later, like rows of a list when they come into view: the records that they
    // read count for this drawing, too.
    class LateParts {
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
