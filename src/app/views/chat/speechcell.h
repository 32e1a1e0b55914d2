// A row of a conversation: the speaker's flag and a speech bubble. Lines of the player, or of the player's
// own people, are mirrored and on the right.
#pragma once
#include "app/controls/binding.h"
#include "engine/image.h"
#include "engine/panel.h"
#include "engine/richtext.h"

struct SpeechMeasures {
    float width = 684, wrap = 558;  // width of the row, maximum width of the text
    float above = 79;  // height of the row without the text
    float beside = 34, around = 60;  // width and height of the bubble without the text
    float most = 592;  // maximum width of the bubble
    float besideName = 0;  // extra width of the bubble for the speaker's name
};

class SpeechCell : public ViewBase {
  public:
    static constexpr const char* layout = "ui/alln/alln_guestbook_node.csb";
    // Returns the size that a cell with that text needs, without creating the cell.
    static engine::Size CalculateCellSize(const std::string& content, bool showTime,
                                          const SpeechMeasures& measures = {});
    // Estimates the height of a cell. Unlike CalculateCellSize, this is fast for long texts, too.
    static float GuessHeight(const std::string& content, bool showTime);

  protected:
    SpeechMeasures measures;
    // Fills and places the speech bubble. Call this after filling the flag, the name and the badges.
    void ShowSpeech(const std::string& content, int64_t time, bool showTime, bool isFlip);
    void TintBubbles();  // with the colours of alliance chats
    void ShowOffice(const std::string& icon);  // the speaker's office in the country, "" for none

    Member<engine::Node> nodeFlag{*this, "nodeFlag"}, ndSameWar{*this, "ndSameWar"},
        nodeName{*this, "nodeName"};
    Member<engine::Text> labelTinyName{*this, "labelTinyName"}, labelName{*this, "labelName"};

  private:
    void ResetPlaces();  // resets anchors and positions from custom layouts
    void LineUpName();

    Maybe<engine::Node> ndOffice{*this, "ndOffice"}, ndOfficeIcon{*this, "ndOfficeIcon"};
    engine::NodePtr office_;  // created for layouts without `ndOffice`
    Member<engine::Text> labelTime{*this, "labelTime"};
    Member<engine::RichText> labelNote{*this, "labelNote"};
    Members<engine::Image> imageArrow{*this, "imageArrow"};
    Members<engine::Panel> imageBubble{*this, "imageBubble"};
};

// Day and time for display, such as "今天" (today) and "23:50".
std::pair<std::string, std::string> FormatTalkTime(int64_t time);
