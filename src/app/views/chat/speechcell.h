// One row of a conversation: a flag, and what its owner says in a bubble. What the player himself says, or
// his own people, stands on the right, mirrored.
#pragma once
#include "app/controls/binding.h"
#include "engine/image.h"
#include "engine/panel.h"
#include "engine/richtext.h"

struct SpeechMeasures {
    float width = 684, wrap = 558;   // of the row and of its words
    float above = 79;                // the row is so much higher than the words
    float beside = 34, around = 60;  // the bubble is so much wider and higher
    float most = 592;                // its width
    float besideName = 0;            // the speaker's name needs so much more than as many words
};

class SpeechCell : public ViewBase {
  public:
    static constexpr const char* layout = "ui/alln/alln_guestbook_node.csb";
    // Without a cell: the height depends on the words only.
    static engine::Size CalculateCellSize(const std::string& content, bool showTime,
                                          const SpeechMeasures& measures = {});
    static float GuessHeight(const std::string& content, bool showTime);  // at once, however long they are

  protected:
    SpeechMeasures measures;
    // Once the flag, the name line and its marks are filled.
    void Say(const std::string& content, int64_t time, bool showTime, bool isFlip);
    void TintBubbles();  // in an alliance
    void ShowOffice(const std::string& icon);  // of the speaker, in his country; "": none

    Member<engine::Node> nodeFlag{*this, "nodeFlag"}, ndSameWar{*this, "ndSameWar"},
        nodeName{*this, "nodeName"};
    Member<engine::Text> labelTinyName{*this, "labelTinyName"}, labelName{*this, "labelName"};

  private:
    void TakePlaces();  // an artist may have put the parts one by one, around any point
    void LineUpName();

    Maybe<engine::Node> ndOffice{*this, "ndOffice"}, ndOfficeIcon{*this, "ndOfficeIcon"};
    engine::NodePtr office_;  // in layouts without a place for it
    Member<engine::Text> labelTime{*this, "labelTime"};
    Member<engine::RichText> labelNote{*this, "labelNote"};
    Members<engine::Image> imageArrow{*this, "imageArrow"};
    Members<engine::Panel> imageBubble{*this, "imageBubble"};
};

// The day as people say it, and the hour: "今天" "23:50".
std::pair<std::string, std::string> TalkTime(int64_t time);
