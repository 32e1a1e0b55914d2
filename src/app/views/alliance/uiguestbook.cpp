#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/views/alliance/uiflag.h"
#include "app/views/base/keeptyped.h"
#include "app/views/chat/speechcell.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "rules/records/sortby.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/writtentext.h"

using namespace engine;

namespace {

struct NoteEntry final : script::Object {
    NoteEntry(PtrTo<record::guildnote> note, bool showTime, bool isFlip)
        : data(std::move(note)), showTime(showTime), isFlip(isFlip) {}
    PtrTo<record::guildnote> data;
    bool showTime, isFlip;  // isFlip: written by a member of this alliance
};

constexpr SpeechMeasures noteMeasures{.width = 722, .beside = 72, .most = 630};

class UIGuestbookNode final : public SpeechCell {
    std::shared_ptr<UIFlag> flag;
    bool flipped = false;

    void onCreate(CallArgs) override {
        measures = noteMeasures;
        flag = UIFlag::AddTo(*nodeFlag);
        ndSameWar->SetVisible(false);
        ShowOffice("");
        TintBubbles();
    }

  public:
    void onUpdate(const NoteEntry& entry) {
        const auto& note = *entry.data;
        flipped = entry.isFlip;
        flag->onUpdate({}, note.nodeGuildFlag(), note.nodeGuildFColor(), note.nodeGuildFEmblem());
        labelTinyName->SetVisible(!note.nodeGuildTinyName().empty());
        SetLocalString(*labelTinyName, note.nodeGuildTinyName());
        labelName->SetText(note.noteName());
        ShowSpeech(TranslateServerText(note.note()), note.time(), entry.showTime, flipped);
    }
    Vec2 GetHintPos() const {
        const Size line = nodeName->GetSize();
        return nodeName->ToWorld({flipped ? 0 : line.width, line.height / 2});
    }
};

// An alliance's guestbook, in which every player may leave notes.
class UIGuestbook final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, lbNone{*this, "lbNone"};
    Member<EditBox> editNote{*this, "editNote"};
    Member<Button> btSend{*this, "btSend"};
    std::shared_ptr<ListView> list;
    int64_t alliance = 0, newest = 0;

    void onCreate(CallArgs args) override {  // the alliance's id
        alliance = args[0].Int();
        EnsureSize(*lyList, {722, 322});
        list = AddList(*lyList,
                       {.viewName = "alliance.uiguestbooknode",
                        .sizeOf =
                            [](const script::Value& row, int) {
                                const auto& entry = row.GetOrThrow<NoteEntry>();
                                const std::string note = TranslateServerText(entry.data->note());
                                return SpeechCell::CalculateCellSize(note, entry.showTime, noteMeasures);
                            },
                        .update = [](UIGuestbookNode& row, const NoteEntry& entry) { row.onUpdate(entry); },
                        .touched =
                            [](const NoteEntry& row, int, UIGuestbookNode& view) {
                                const auto& entry = row;
                                AppStatic->createViewAs<HintBase>("alliance.hintguestbook", entry.data)
                                    ->ShowHint(view.GetHintPos(),
                                               entry.isFlip ? HintSide::Left : HintSide::Right);
                            }});
        Refresh();
        AskServer(*this, request::Guild_NoteShow{.guildId = alliance});
        KeepTextOnReconnect(*editNote, "note " + std::to_string(alliance));
        editNote->SetReturnKey(EditBox::ReturnKey::Send);
        editNote->OnReturn([this] { Send(); });
        btSend->OnClick([this] { Send(); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        constexpr int64_t pause = 300;
        auto notes = AllRecords<record::guildnote>({.guildId = alliance});
        SortBy(notes, &record::guildnote::time);
        ListRows rows;
        for (size_t i = 0; i < notes.size(); ++i) {
            const bool showTime = i == 0 || notes[i]->time() > notes[i - 1]->time() + pause;
            rows.push_back(
                std::make_shared<NoteEntry>(notes[i], showTime, notes[i]->noteGuildId() == alliance));
        }
        lbNone->SetVisible(rows.empty());
        list->UpdateData(std::move(rows));
        const int64_t last = notes.empty() ? 0 : notes.back()->dataId();
        if (std::exchange(newest, last) != last) list->SetOffset({0, 0}, true);
    }
    void Send() {
        const std::string text = editNote->GetText();
        if (text.empty()) return;
        AskServer(*this, request::Guild_NoteWrite{.playerId = PlayerId(), .guildId = alliance, .text = text},
                  [this, text] { RemoveSentText(*editNote, text); });
    }
};

class HintGuestBook final : public HintBase {
    Member<Button> btProfile{*this, "btProfile"}, btDelete{*this, "btDelete"};
    Maybe<Button> btCopy{*this, "btCopy"};

    void onCreate(CallArgs args) override {  // "guildnote" record
        const auto note = RecordArgument<record::guildnote>(args, 0);
        btProfile->SetVisible(true);
        btProfile->OnClick([] { FloatMsg("查看玩家信息还没做", false); });
        btCopy->SetVisible(false);
        const auto own = OwnMembership();
        btDelete->SetVisible(own && own->guildId() == note->guildId() &&
                             Alliances().HaveAuthority(own, AllianceManager::Authority::Note));
        btDelete->OnClick([this, id = note->dataId()] {
            if (IsHastyTap()) return;
            AskServer(*this, request::Guild_NoteDelete{.guildnoteId = id}, [this] { HideHint(); });
        });
    }
};

const ViewClass guestbookNodeView{
    "alliance.uiguestbooknode", {.layout = SpeechCell::layout}, Make<UIGuestbookNode>};
const ViewClass guestbookView{
    "alliance.uiguestbook", {.layout = "ui/alliance/guestbook.csb", .popup = true}, Make<UIGuestbook>};
const ViewClass hint{
    "alliance.hintguestbook", {.layout = "ui/alliance/hint_guestbook.csb"}, Make<HintGuestBook>};

}  // namespace
