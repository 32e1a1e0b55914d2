// A story: lines in a speech balloon beside the speaker. Each tap shows the next line.
#include "app/controls/answered.h"
#include "app/controls/askserver.h"
#include "app/controls/layoutlook.h"
#include "app/controls/markup.h"
#include "app/controls/musicutil.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideview.h"
#include "app/models/plotmgr.h"
#include "app/models/steplists.h"
#include "base/log.h"
#include "battle/buff/magicnumber.h"
#include "config/heroes.h"
#include "config/tasks.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/richtext.h"
#include "message/tasks.h"
#include "packages/mvc/viewbase.h"
#include "record/player.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
#include "rules/tasks/taskmgr.h"

using namespace engine;

namespace {

constexpr double frame = 1 / 60.0;
constexpr float portraitOut = 390, portraitIn = 100, balloonIn = 330;  // distances from the screen's edge

struct Speaker {
    std::string head;
    bool isLeft = true;
    bool operator==(const Speaker&) const = default;
};

class UIPlot final : public ViewBase {
    Member<Node> nodeRoot{*this, "nodeRoot"}, plotBg{*this, "plotBg"}, plotDlgBg{*this, "plotDlgBg"};
    Member<Widget> plotMask{*this, "plotMask"}, plotIcon{*this, "plotIcon"};
    Member<RichText> plotDlg{*this, "plotDlg"};
    Member<Button> btGoto{*this, "btGoto"};
    Member<Text> gotoTitle{*this, "gotoTitle"};
    Maybe<Node> ndSpeaker{*this, "ndSpeaker"};  // a plate with the speaker's name
    Maybe<Text> lbSpeaker{*this, "lbSpeaker"};
    NodePtr plotAnimaNode = New<Node>();

    int64_t id = 0;
    config::story tmpl;
    // Values for the expressions in the lines.
    std::map<std::string, double> values{{"lv", 1}, {"magicNum", battle::GetNum(1)}};
    std::vector<script::Value> texts;  // texts for the placeholders in the lines
    int plotIdx = 1, plotSubIdx = 1;  // page and line
    std::optional<Speaker> shown;
    bool onAnima = false, exited = false;
    float iconStartY = 0, margin = 0, halfScreen = 0;
    std::shared_ptr<void> screenChange;

    void onCreate(CallArgs args) override {
        id = args[0].Int();
        tmpl = Plots().GetPlotTmpl(id);
        if (const script::Table more = args[1].AsTable()) {
            for (const script::Entry& value : more.Entries())
                if (value.value.type() == script::Type::Text)
                    texts.push_back(GetDesc(value.value.Text()));
                else
                    values[value.key.Text()] = value.value.Number();
        }
        FillScreen();
        screenChange = TheEngine().OnScreenChange([this] { FillScreen(); });
        iconStartY = plotIcon->Position().y;
        margin = plotDlg->Position().x;
        plotIcon->AddChild(plotAnimaNode);
        plotAnimaNode->SetPosition(189, 195);
        plotDlgBg->SetCascadeOpacity(true);
        // Corrects the position for the balloon's later anchor, which is at half the balloon's height.
        const float toMiddle = 0.5f - plotDlgBg->Anchor().y;
        plotDlgBg->SetPosition(plotDlgBg->Position() + Vec2{0, toMiddle * plotDlgBg->GetSize().height});

        plotBg->SetOpacity(0);
        plotBg->Run(FadeIn(11 * frame));
        plotMask->OnClick([this] { ShowNextLine(); });
        gotoTitle->SetText(tmpl.btTitle());
        btGoto->OnClick([this] {
            if (!onAnima) CompleteStory();
        });
        OpenBalloon(true);

        HoldScreen(*this);
        OnCleanup([this] { EndStory(); });
    }

    void FillScreen() {
        const Size screen = TheEngine().VisibleSize();
        halfScreen = screen.width / 2;
        // Moves the layout so that `nodeRoot`, the origin of all parts, is at the middle of the lower edge.
        Node& layout = *getResourceNode();
        layout.SetPosition(layout.Position() + Vec2{halfScreen, 0} - nodeRoot->ToWorld({}));
        SetScreenBox(*plotBg, {0, plotBg->ToWorld({}).y, screen.width, plotBg->GetSize().height});
        SetScreenBox(*plotMask, {0, 0, screen.width, screen.height});
        if (shown && !onAnima) PlaceAtEdge();
    }

    // ---- pages and lines

    config::storypage CurrentPage() const { return tmpl.plot().Sub(plotIdx); }
    bool IsLastLine() const { return !tmpl.plot().Sub(plotIdx + 1) && CurrentPage()[plotSubIdx + 1].IsNil(); }
    bool HasButton() const { return tmpl.Has("btTitle"); }
    Speaker CurrentSpeaker() const { return {CurrentPage().icon(), CurrentPage().side() == "left"}; }

    void ShowNextLine() {
        if (onAnima) return;
        if (IsLastLine()) {
            if (!HasButton()) CompleteStory();
            return;
        }
        if (!CurrentPage()[++plotSubIdx].IsNil()) return ReplaceBalloon();
        ++plotIdx;
        plotSubIdx = 1;
        ReplaceBalloon();
    }

    void ReplaceBalloon() {
        bool changes = shown != CurrentSpeaker();
        CloseBalloon(changes, [this, changes] { OpenBalloon(changes); });
    }

    // ---- appearing and disappearing

    void OpenBalloon(bool withPortrait) {
        onAnima = true;
        Speaker speaker = CurrentSpeaker();
        shown = speaker;
        plotDlg->SetText(
            ApplyDesc(localization.TranslateWithValues(CurrentPage().Text(plotSubIdx), texts), values));
        btGoto->SetVisible(IsLastLine() && HasButton());
        if (withPortrait) ShowPortrait(speaker);
        const std::string name = NameOf(speaker.head);
        ndSpeaker->SetVisible(!name.empty());
        lbSpeaker->SetText(name);

        float side = speaker.isLeft ? 1 : -1;
        plotDlgBg->SetScale(0);
        plotDlgBg->SetOpacity(0);
        plotDlgBg->SetRotation(side * 10);
        plotDlgBg->Run(Sequence({
            Wait(withPortrait ? 20 * frame : 0),
            Call([] { PlayEffect("audio/sound/base/plot_talk.mp3"); }),
            Parallel({ScaleTo(12 * frame, 1), RotateTo(12 * frame, side * -6), FadeIn(12 * frame)}),
            RotateTo(4 * frame, 0),
            RotateTo(3 * frame, side * -3),
            RotateTo(frame, 0),
            Call([this] {
                onAnima = false;
                PlaceAtEdge();  // the screen's size may have changed in the meantime
            }),
        }));
    }

    // Returns the name of a hero or of the player.
    static std::string NameOf(const std::string& head) {
        constexpr const char *lord = "100", *unnamed = "-";
        const auto player = head == lord ? OneRecord<record::player>() : nullptr;
        if (player) return player->name() == unnamed ? "" : GetDesc(player->name());
        return Config<config::hero>(std::atoll(head.c_str())).name();
    }

    void ShowPortrait(const Speaker& speaker) {
        const std::string skeleton = "skeleton/herohead/b" + speaker.head;
        const bool moves = IsSkeletonExist(skeleton);
        SetIcon(*plotIcon, moves ? "" : "head/b" + speaker.head, {.anchor = {0, 0}, .async = false});
        SetSkeletonAnima(*plotAnimaNode, "");  // removes the previous portrait while the new one is loading
        if (moves) SetSkeletonAnima(*plotAnimaNode, skeleton, UsesNewDesign(*plotIcon) ? "idle02" : "idle");

        const float side = speaker.isLeft ? -1 : 1;
        plotDlgBg->SetAnchor({speaker.isLeft ? 0.f : 1.f, 0.5f});
        PlaceAtEdge();
        plotIcon->SetScale(-side, 1);
        plotIcon->SetRotation(0);
        const Vec2 place = plotIcon->Position();
        plotIcon->SetPosition(side * (halfScreen + portraitOut), iconStartY);
        plotIcon->Run(Sequence({MoveTo(10 * frame, place), RotateTo(5 * frame, -3), RotateTo(5 * frame, 0)}));

        const float textX =
            speaker.isLeft ? margin : plotDlgBg->GetSize().width - margin - plotDlg->MaximumWidth();
        plotDlg->SetPosition(textX, plotDlg->Position().y);
    }

    void PlaceAtEdge() {
        const float side = shown->isLeft ? -1 : 1, edge = side * halfScreen;
        plotIcon->SetPosition(edge - side * portraitIn, 0);
        plotDlgBg->SetPosition(edge - side * balloonIn, plotDlgBg->Position().y);
    }

    void CloseBalloon(bool withPortrait, std::function<void()> closed) {
        onAnima = true;
        if (!withPortrait) return plotDlgBg->Run(Sequence({ScaleTo(6 * frame, 0), Call(std::move(closed))}));
        plotDlgBg->Run(ScaleTo(6 * frame, 0));
        const float side = shown->isLeft ? -1 : 1;
        plotIcon->Run(
            Sequence({ScaleTo(6 * frame, 1), RotateTo(0, 6),
                      MoveTo(11 * frame, {side * (halfScreen + portraitOut), 0}), Call(std::move(closed))}));
    }

    // ---- the end

    void CompleteStory() {
        onAnima = true;
        if (tmpl.Has("client")) return EndStory();
        // The story also ends if the server refuses the request. The server offers the story again
        // if it should be seen again.
        AskServer(
            *this, request::Plot_Complete{.tmplId = id},
            [this] {
                Plots().MarkAsTold(id);
                EndStory();
            },
            [this](NoReply why) {
                if (HasServerReplied(why)) return EndStory();
                onAnima = false;
            });
    }

    void EndStory() {
        if (std::exchange(exited, true)) return;
        base::RunGuarded("story's end", [this] { Steps().DoTaskTmplGoTo(tmpl.action()); });
        Attach<IgnoredByGuides>();  // the guides ignore the story while it fades out
        Guides().OnGuideViewClose(*this);
        ReleaseScreen(*this);
        CloseBalloon(true, [this] {
            plotBg->Run(Sequence({FadeOut(11 * frame), Call([this] { RemoveFromParent(); })}));
        });
    }
};

const ViewClass plotView{"plot.uiplot", {.layout = "ui/plot/plot_main.csb"}, Make<UIPlot>};

}  // namespace
