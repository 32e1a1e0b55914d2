// Opens each screen with the game's own layouts, then with layouts that a test derives from them, and
// compares what the player sees.
#pragma once
#include <regex>

#include "app/models/chatmgr.h"
#include "barelayouts.h"
#include "engine/button.h"
#include "engine/standin.h"
#include "everyview.h"
#include "ownmeasures.h"
#include "record/mail.h"
#include "rules/social/mailbox.h"

struct BareLayouts : EveryView, testing::WithParamInterface<int> {
    static constexpr int slices = 8;
    ChangedLayouts layouts;
    std::set<std::string> bare;

    void SetUp() override {
        EveryView::SetUp();
        // Marks all mails as seen, because new ones would select their tab.
        for (const int64_t kind : {MailKind::Reward, MailKind::Letter}) {
            auto& mails = World().FindOrThrow<record::playermail>({.type = kind});
            mails.Set({.lastMailId = mails.curMailId()});
        }
        SyncWorld();
    }

    struct Shown {
        std::string name;
        engine::Rect box;
        std::string Kind() const {  // the name without the number at its end
            return name.substr(0, name.find_last_not_of("0123456789") + 1);
        }
        bool LiesOn(const Shown& other) const {
            constexpr float edge = 5;
            const engine::Rect both = box.Intersection(other.box);
            return name == other.name && both.width > edge && both.height > edge;
        }
    };
    std::vector<Shown> shown;
    std::set<std::string> files;
    // Collects the texts and buttons that the player sees.
    void Read(const engine::Node& node, engine::Rect seen) {
        if (!node.IsVisible()) return;
        if (const auto* origin = node.Attached<engine::LayoutOrigin>()) files.insert(origin->file);
        const engine::Rect box =
            node.ToWorldTransform() * engine::Rect{0, 0, node.GetSize().width, node.GetSize().height};
        if (node.ClipsTouches()) seen = seen.Intersection(box);
        const auto* widget = dynamic_cast<const engine::Widget*>(&node);
        const bool says =
            widget && (!widget->ScriptText().empty() || dynamic_cast<const engine::Button*>(&node));
        if (says && !node.StoredName().empty() &&
            seen.Contains({box.x + box.width / 2, box.y + box.height / 2}))
            shown.push_back({node.StoredName(), box.Intersection(seen)});
        for (const engine::NodePtr& child : node.Children()) Read(*child, seen);
    }
    void See(const std::string& name, const std::string& arguments, const char* look) {
        shown.clear();
        files.clear();
        Chat().ForgetNewChat();  // each line is shown once
        const auto scene = engine::New<engine::Scene>("test");
        engine::TheEngine().RunScene(scene);
        const ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
        if (auto* hint = dynamic_cast<HintBase*>(view.get()))
            hint->ShowHint({400, 320});
        else
            AddToMiddle(*scene, view);
        Step(0.5);
        const engine::Size screen = engine::TheEngine().VisibleSize();
        Read(*scene, {0, 0, screen.width, screen.height});
        TakeScreenshot(name + look);
    }
    // Returns what lists show when they are scrolled down or to the right.
    std::set<std::string> ShownByLists() {
        const std::vector<Shown> first = std::exchange(shown, {});
        const auto scene = engine::TheEngine().RunningScene();
        const engine::Size screen = engine::TheEngine().VisibleSize();
        for (const auto& list : ListsIn(*scene)) {
            const engine::Size page = list->GetSize();
            const engine::Vec2 end = list->MinimumOffset();
            if (page.width < 1 || page.height < 1) continue;
            for (float x = 0; x > end.x - page.width; x -= page.width)
                for (float y = end.y; y < page.height; y += page.height) {
                    list->SetOffset({std::max(x, end.x), std::min(y, 0.f)});
                    Step(0.1);
                    Read(*scene, {0, 0, screen.width, screen.height});
                }
        }
        std::set<std::string> names;
        for (const Shown& part : std::exchange(shown, first)) names.insert(part.Kind());
        return names;
    }
    static std::vector<std::shared_ptr<engine::ScrollView>> ListsIn(const engine::Node& node) {
        std::vector<std::shared_ptr<engine::ScrollView>> lists;
        for (const engine::NodePtr& child : node.Children()) {
            if (!child->IsVisible()) continue;
            if (auto list = std::dynamic_pointer_cast<engine::ScrollView>(child))
                lists.push_back(std::move(list));
            std::ranges::move(ListsIn(*child), std::back_inserter(lists));
        }
        return lists;
    }
    // Renumbers places from the second one on, so that the number 2 is missing. Applies only to lists whose
    // numbers just give the order.
    static std::string WithoutSecondPlace(const std::string& layout) {
        static const std::regex places(
            "name=\"#(bands|btOpt|comReward|cost|drop|dropList|lbEffect|lyChosen|lyCommon|lyCost|lyGoods|lyHero|lyLeader|lyMember|lyOffer|"
            "lyReward|lyRwd|lyShopItem|lyThree|lyTier|material|nditem|ndResource|ndReward|price|reward|slots|spyCost)_([0-9]+)");
        std::string out;
        size_t end = 0;
        for (std::sregex_iterator found(layout.begin(), layout.end(), places), last; found != last; ++found) {
            const auto start = static_cast<size_t>(found->position(2));
            const int number = std::stoi((*found)[2]);
            out += layout.substr(end, start - end) + std::to_string(number > 1 ? number + 1 : number);
            end = start + static_cast<size_t>(found->length(2));
        }
        return out + layout.substr(end);
    }
    void StripNew() {
        std::map<std::string, std::string> stripped;
        for (const std::string& file : files)
            if (bare.insert(file).second) stripped[file] = WithoutSecondPlace(BareLayout().Of(file));
        for (const auto& [file, text] : stripped) layouts.Put(file, text);
    }

    std::vector<std::string> errors;  // errors of the last screen
    // For each layout, the names of nodes that can't be points, because code needs another kind of node.
    std::map<std::string, std::set<std::string>> sized;
    // Learns from the game's errors which nodes of a layout have the wrong kind. Returns whether there are
    // new ones.
    bool LearnKinds() {
        static const std::regex flaw("(.*): '(?:.*\\.)?([^.']*)' has the wrong class.*");
        bool isNew = false;
        std::smatch found;
        errors = TakeErrors();
        for (const std::string& error : errors)
            if (std::regex_match(error, found, flaw))
                isNew = sized[found[1]].insert(found[2]).second || isNew;
        return isNew;
    }
    void DrawPoints(const std::set<std::string>& all) {
        std::map<std::string, std::string> drawn;
        layouts.Show(false);
        for (const std::string& file : all) drawn[file] = BareLayout(&sized[file]).Of(file);
        for (const auto& [file, text] : drawn) layouts.Put(file, text);
        layouts.Show(true);
    }

    // Compares what the player sees with `ours`. If `asMany` is false, a part may appear less often, because
    // lists of another size can show fewer rows.
    void Compare(const std::vector<Shown>& ours, bool asMany) {
        std::map<std::string, int> before, now;
        for (const Shown& part : ours) ++before[part.Kind()];
        for (const Shown& part : shown) ++now[part.Kind()];
        std::erase_if(before,
                      [&](const auto& part) { return now[part.first] >= (asMany ? part.second : 1); });
        const std::set<std::string> further =
            before.empty() || asMany ? std::set<std::string>() : ShownByLists();
        for (const auto& [part, times] : before)
            if (!further.contains(part))
                ADD_FAILURE() << part << " is missing " << times - now[part] << " times";
        std::set<std::string> piled;
        for (size_t i = 0; i < shown.size(); ++i)
            for (size_t k = i + 1; k < shown.size(); ++k)
                if (shown[i].LiesOn(shown[k])) piled.insert(shown[i].name);
        for (const std::string& part : piled)  // parts that aren't in `ours` belong to a hidden group
            if (std::ranges::any_of(ours, [&](const Shown& own) { return own.name == part; }))
                ADD_FAILURE() << part << " overlaps another part";
        for (const std::string& error : errors) ADD_FAILURE() << error;
    }

    std::map<std::string, OwnMeasures> measures;
    void DrawMeasured(LayoutUse ours) {
        for (auto& [file, own] : ours.measures) {
            OwnMeasures& all = measures[file];
            all.isRow = all.isRow || own.isRow;
            all.isCard = all.isCard || own.isCard;
            all.isFixed = all.isFixed || own.isFixed;
            if (own.height > 0) all.height = own.height;
            for (const auto& [name, box] : own.holders) all.holders[name] = box;
            all.cells.merge(own.cells);
        }
        std::map<std::string, std::string> drawn;
        layouts.Show(false);
        for (const std::string& file : files) drawn[file] = measures[file].Of(file);
        for (const auto& [file, text] : drawn) layouts.Put(file, text);
        layouts.Show(true);
    }

    // Finds rows whose lists still give them the height of the game's own layouts. Returns whether there are
    // new ones.
    bool LearnFixed() {
        bool isNew = false;
        for (const auto& [file, own] : LayoutUse(*engine::TheEngine().RunningScene()).measures) {
            constexpr float nearly = 0.9f;
            OwnMeasures& all = measures[file];
            if (!own.isRow || all.isFixed || own.height >= all.height * OwnMeasures::taller * nearly)
                continue;
            isNew = all.isFixed = true;
        }
        return isNew;
    }

    // Opens each example with the game's own layouts, then with those that `strip` makes of them.
    void Try(const std::function<void(const std::string& name, const std::string& arguments)>& strip,
             bool asMany, const std::set<std::string>& left = {}) {
        // In "city.uihall" each building has a place instead of the game's grid, the parts of
        // "war.uiwarseasonover" lie in one column, and "tavern.uitavernresult" shows other heroes after each
        // draw.
        const std::set<std::string> others{"city.uihall", "war.uiwarseasonover", "tavern.uitavernresult"};
        const char* only = std::getenv("ONLY");
        int example = 0;
        for (const auto& [name, arguments] : ViewExamples()) {
            if (arguments == "-" || name.starts_with("editor.") || others.contains(name)) continue;
            if (left.contains(name) && !only) continue;
            if (only ? name.find(only) == std::string::npos : example++ % slices != GetParam()) continue;
            SCOPED_TRACE(name + " " + arguments);
            layouts.Show(false);
            See(name, arguments, "");
            const std::vector<Shown> ours = shown;
            TakeErrors();
            strip(name, arguments);
            Compare(ours, asMany);
        }
        // Closes the last view, because its hidden groups can contain texts that code hasn't filled.
        engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
    }
};
