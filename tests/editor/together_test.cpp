// Two designers work in one folder, while merges bring other designers' work into the game's source tables.
// Text that a designer has saved may only be replaced by a designer who has seen it.
#include <set>

#include "app/models/editor/gamecopy.h"
#include "app/models/editor/gametables.h"
#include "editorgame.h"
#include "script/script.h"
#include "support/fuzz.h"

using script::Table;

namespace {

using Words = std::set<std::string>;

Words WordsIn(const std::string& text) {
    Words words;
    for (size_t at = text.find("word"); at != std::string::npos; at = text.find("word", at + 1))
        words.insert(text.substr(at, text.find('"', at) - at));
    return words;
}

struct Together : EditorGame {
    std::string work = TheEditor().m_sWorkPath, edited = work + "edited/";
    const TemplateKind& kind = ListOf<ProjectileEditor>().kind;
    std::mt19937 random;

    struct Designer {
        std::shared_ptr<ProjectileEditor> editor;
        Words typed, replaced;  // words typed and replaced since the designer's last save
        TemplateList& List() const { return editor->list; }
    };
    Words saved, replaced;
    int count = 0;

    void TearDown() override {
        // Closes messages about refused saves, which would appear in the next test.
        for (Step(0.5); Shows("btAlertSure");) Tap("btAlertSure");
        TheEditor().editedTables.clear();
        EditorGame::TearDown();
    }
    int Draw(int most) { return static_cast<int>(random() % most); }
    std::string NewWord() { return "word" + std::to_string(++count); }
    const char* AnyField() { return Draw(2) ? "name" : "desc"; }

    void Begin(Designer& designer) {
        designer = {};
        designer.editor = Start<ProjectileEditor>();
    }
    void Save(Designer& designer) {
        const auto records = designer.List().m_tByID;
        if (designer.List().Save()) NoteSaved(designer);
        // If the lists follow the game's tables, both designers know each other's numbers from the start.
        if (TheEditor().editedTables.empty() && TheEditor().FollowsGameTables())
            for (const auto& [id, record] : records)
                EXPECT_EQ(record.Number(kind.idField), id)
                    << "a record has a new number, which belongs to another designer's record now";
    }
    void NoteSaved(Designer& designer) {
        saved.merge(designer.typed);
        replaced.merge(designer.replaced);
        designer.typed.clear();
        designer.replaced.clear();
    }
    void EditAtRandom(Designer& designer) {
        TemplateList& list = designer.List();
        const double id = list.m_tRecords.empty()
                              ? 0
                              : list.m_tRecords[random() % list.m_tRecords.size()].Number(kind.idField);
        Table record = list.Find(id);
        switch (Draw(12)) {
            case 0: Save(designer); break;
            case 1: list.Del(id), designer.replaced.merge(WordsIn(Serialize.serialize(record))); break;
            case 2: list.ChangeID(id, 1 + Draw(30)); break;
            case 3:
                if (Draw(4) == 0) Begin(designer);  // restarts without a save
                break;
            case 4:  // interrupted during a save
                if (Draw(4) || !list.SaveList()) break;
                NoteSaved(designer);
                Begin(designer);
                break;
            case 5:
            case 6: record = list.Add(); [[fallthrough]];
            default:
                if (!record) break;
                const char* field = AnyField();
                designer.replaced.merge(WordsIn(Serialize.serialize(record[field])));
                record.Set(field, *designer.typed.insert(NewWord()).first);
        }
    }
    void Merge() {
        const TableTexts tables = GameTables(kind);
        auto table = tables.begin();
        std::advance(table, Draw(static_cast<int>(tables.size())));
        const double id = Draw(4) ? table->first : tables.rbegin()->first + 1;
        const std::string file = edited + kind.TableFolder() + TemplateKind::TableFile(id),
                          text = tables.contains(id) ? tables.at(id) : "";
        if (!text.empty() && Draw(4) == 0) {
            replaced.merge(WordsIn(text));
            UneditedTable(kind, TemplateKind::TableFile(id)) ? void(base::Files::WritePath(file, ""))
                                                             : base::Files::RemovePath(file);
            return;
        }
        Table record = text.empty() ? Table::New() : script::Evaluate(text, file).AsTable();
        const char* field = AnyField();
        replaced.merge(WordsIn(Serialize.serialize(record[field])));
        record.Set(field, *saved.insert(NewWord()).first);
        base::Files::WritePath(file, Serialize.serialize(record));
    }

    void SimulateDesigners(unsigned seed, bool hasSources) {
        random.seed(seed);
        ClearWorkFolder();
        saved.clear(), replaced.clear();
        TheEditor().editedTables = hasSources ? edited : "";
        base::TheFiles().AddSearchPath(edited, true);
        if (Draw(2)) TheEditor().FollowGameIfEmpty();
        TemplateList::begin = TakeGameTablesAtStart;
        Designer both[2];
        for (Designer& designer : both) Begin(designer);
        for (int step = Draw(200); step > 0 && !HasFailure(); --step) {
            EditAtRandom(both[Draw(2)]);
            if (hasSources && Draw(8) == 0) Merge();
        }
        for (int i = 0; i < 12; ++i) Save(both[i % 2]);  // a save may be refused once for each cause
        for (const Designer& designer : both) EXPECT_TRUE(designer.typed.empty()) << "a save was refused";

        EXPECT_EQ(both[0].List().Tables(), both[1].List().Tables());
        Words kept = WordsIn(base::Files::ReadPath(both[0].List().configFile).value()), inGame;
        for (const auto& [id, text] : GameTables(kind)) inGame.merge(WordsIn(text));
        if (hasSources && TheEditor().FollowsGameTables()) EXPECT_EQ(kept, inGame);
        kept.merge(inGame);
        for (const std::string& path : ListFilesIn(work + "EditorConfig/projectile/former"))
            kept.merge(WordsIn(base::Files::ReadPath(path).value()));
        for (const std::string& word : saved)
            EXPECT_TRUE(kept.contains(word) || replaced.contains(word)) << word << " is lost";
    }
};

}  // namespace

TEST_F(Together, TwoDesignersLoseNoSavedChange) {
    ForSeeds([this](unsigned seed) { SimulateDesigners(seed, seed % 2 != 0); });
}
