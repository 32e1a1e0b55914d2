#include "app/controls/deliveredart.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/letters.h"
#include "app/controls/portraitutil.h"
#include "app/controls/reports.h"
#include "app/controls/rowplaces.h"
#include "app/controls/waitingutil.h"
#include "app/models/screens.h"
#include "app/views/base/buyactpoint.h"
#include "app/views/base/features.h"
#include "app/views/base/rewardbar.h"
#include "app/views/city/currencybar.h"
#include "base/clock.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/loadingbar.h"
#include "engine/placement.h"
#include "engine/standin.h"
#include "engine/text.h"
#include "rules/city/citywork.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "script/points.h"

using namespace engine;

namespace {

constexpr float smallestFill = 200 / 39.f;  // percent, so that a bar never looks empty
constexpr double settleTime = 0.05;
constexpr int growTag = 1, shrinkTag = 2;

struct Cell : Scope {
    Maybe<Widget> cell{*this, "cell"};  // handles taps; default: the root node
    Maybe<LoadingBar> currencyBar{*this, "currencyBar"};
    Maybe<Image> currencyFullBar{*this, "currencyFullBar"};
    Maybe<Widget> btBuy{*this, "btBuy"};

    int type = 0;
    Node *cyType = nullptr, *cyValue = nullptr;  // in the cell, or in `holder`
    Node* holder = nullptr;
    Vec2 toHolder;
    double value = 0;  // displayed amount, which may differ from the player's current one
    std::map<std::string, double> locks;  // end of each lock, by holder
    std::deque<double> toAdd;

    void Draw() {
        if (currencyBar) {
            double capacity = StorageCapacity(type);
            float percent = capacity > 0 ? static_cast<float>(value / capacity * 100) : 0;
            currencyBar->SetPercent(std::clamp(percent, smallestFill, 100.f));
            currencyBar->SetVisible(percent < 100);
            currencyFullBar->SetVisible(percent >= 100);
        }
        const Vec2 anchor{type == CURRENCY_TYPE::RMB ? 1 : 0.5f, 0.5f};
        SetSpriteFrameStr(*cyValue, Currencies().GetCurrencyString(value), {.spacing = -1, .anchor = anchor});
    }

    // Moves the displayed amount one step towards the player's amount.
    // Returns false while more steps are needed.
    bool StepTowardsAmount(bool storageChanged) {
        if (!type) return true;
        if (!toAdd.empty()) {
            value += toAdd.front();
            toAdd.pop_front();
            Draw();
            return false;
        }
        double now = base::TheClock().MonotonicTime();
        std::erase_if(locks, [&](const auto& lock) {
            bool over = lock.second < now;
            if (over) printInfo("currency %s was locked too long by %s", CURRENCY_NAME(type), lock.first);
            return over;
        });
        if (!locks.empty()) return false;
        double held = Currencies().GetCurrency(type);
        if (value == held && !storageChanged) return true;
        value = held;
        Draw();
        return true;
    }

    void PulseIcon() {
        if (cyType->IsRunningAction(growTag)) return;
        constexpr float large = 1.15f;
        constexpr double frame = 1 / 60.0, back = 4 * frame;
        cyType->StopAction(shrinkTag);
        double grow = (large - cyType->EffectScale().x) / 0.05 * frame;
        auto shrink = [this] { cyType->Run(EffectScaleTo(back, 1), shrinkTag); };
        if (grow <= frame) return shrink();
        cyType->Run(Sequence({EffectScaleTo(grow, large), Call(shrink)}), growTag);
    }
};

// The currency bar above every map. There is a single instance, which is passed from scene to scene.
class UICityMainUiCurrency final : public ViewBase, public RewardBar {
    Members<Cell> currency{*this, "currency"};
    Members<Node> currencyVal{*this, "currencyVal"};  // for layouts with amounts outside of the cells
    bool dirty = true;
    double waited = 0;
    int64_t storageLevel = -1;

    void onCreate(CallArgs) override {
        for (int number = 1; number <= currency.Count(); ++number) PrepareCell(currency[number], number);
        MoveOutOfCutout({BoundNode("ndRoot")}, ScreenEdge::Right);
        SetUpdate([this](double elapsed) { UpdateAmounts(elapsed); });
    }

    void PrepareCell(Cell& cell, int number) {
        Node* content = &cell.Root();
        cell.type = Currencies().GetCurrencyTypeByName(content->Property());
        if (currencyVal.Has(number)) {
            cell.holder = &currencyVal[number];
            cell.toHolder = cell.holder->Position() - content->Position();
            for (int type = 1; const char* name = CURRENCY_NAME(type); ++type)
                if (const NodePtr named = cell.holder->Find(std::string("currency") + name)) {
                    cell.type = type;
                    content = named.get();
                }
        }
        if (!cell.type) {
            printFlaw("a currency cell names no currency: %s", cell.Root().Property());
            return cell.Root().SetVisible(false);
        }
        cell.cyType = &FindPart(*content, "cyType");
        cell.cyValue = &FindPart(*content, "cyValue");
        cell.value = Currencies().GetCurrency(cell.type);
        SetIcon(*cell.cyType, SmallCurrencyIcon(cell.type), {.async = false});
        cell.Draw();
        if (cell.btBuy) cell.btBuy->OnClick([&cell] { BuyActPoint(cell.type); });
        Widget& plate = cell.cell ? *cell.cell : cell.RootAs<Widget>();
        plate.OnClick([&cell, &plate, number] {
            if (IsHastyTap()) return;  // a panel that has just closed may have had a button here
            if (cell.type == CURRENCY_TYPE::RMB && OpenFeature("activity.uipurchase")) return;
            const auto test = testFuncAry.find(number);
            if (test != testFuncAry.end() && test->second) return test->second();
            Vec2 below = plate.ToWorld({plate.GetSize().width / 2, 0});
            if (cell.currencyBar)  // only currencies that the city produces and stores have this bar
                ShowHint("hint.hintcitycurrency", {cell.type}, below, false);
            else
                ShowHint("hint.hintcost", {Drop(DROP_TYPE::Currency, cell.type, 0)}, below, false);
        });
    }

    // Silver is shown only on the war map.
    void init(CallArgs args) override {
        setShowStyle(args[0].IsTrue() ? ~0 : ~(1 << (CURRENCY_TYPE::Silver - 1)));
    }

    void setShowStyle(int64_t mask) {
        std::map<float, RowNodes> rows;  // by y position
        for (Cell& cell : currency) {
            cell.Root().SetVisible(cell.type && mask >> (cell.type - 1) & 1);
            rows[cell.Root().Position().y].push_back(&cell.Root());
        }
        for (const auto& [height, cells] : rows) MoveToFirstPlaces(cells);
        for (Cell& cell : currency) {
            if (!cell.holder) continue;
            cell.holder->SetVisible(cell.Root().IsVisible());
            cell.holder->SetPosition(cell.Root().Position() + cell.toHolder);
        }
    }

    // Moves the displayed amounts towards the player's amounts. Pauses while a request is pending, because
    // its callback can lock a cell before the new amount is shown.
    void UpdateAmounts(double elapsed) {
        if (!dirty) return;
        waited += elapsed;
        if (waited <= settleTime || IsWaiting()) return;
        const KeepCurrent kept(*this, [this] { dirty = true; });
        const int64_t level = StorageLevel();
        bool settled = true;
        for (Cell& cell : currency) settled = cell.StepTowardsAmount(level != storageLevel) && settled;
        if (!settled) return;
        storageLevel = level;
        dirty = false;
        waited = 0;
    }

    Cell* Find(int64_t type) {
        for (Cell& cell : currency)
            if (cell.type == type) return &cell;
        return nullptr;
    }
    void LockCurrency(int64_t type, const std::string& tag, double seconds) override {
        Cell* cell = Find(type);
        if (!cell) return;
        double& end = cell->locks[tag];
        end = std::max(end, base::TheClock().MonotonicTime() + seconds);
        dirty = true;
    }
    void AddCurrency(int64_t type, int64_t amount) override {
        Cell* cell = Find(type);
        if (!cell) return;
        constexpr int64_t steps = 4;
        for (int64_t i = 1; i < steps; ++i) cell->toAdd.push_back(static_cast<double>(amount / steps));
        cell->toAdd.push_back(static_cast<double>(amount - amount / steps * (steps - 1)));
        dirty = true;
        cell->PulseIcon();
    }
    std::optional<Vec2> GetResDestPos(int64_t type) const override {
        for (const Cell& cell : currency)
            if (cell.type == type && cell.Root().IsVisible()) return cell.cyType->ToWorld({});
        return {};
    }

    void UnlockCurrency(int64_t type, const std::string& tag) override {
        if (Cell* cell = Find(type)) cell->locks.erase(tag);
    }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"setShowStyle", script::Method<&UICityMainUiCurrency::setShowStyle>},
             {"LockCurrency", script::Method<&UICityMainUiCurrency::LockCurrency>},
             {"UnlockCurrency", script::Method<&UICityMainUiCurrency::UnlockCurrency>},
             {"AddCurrency", script::Method<&UICityMainUiCurrency::AddCurrency>},
             {"GetResDestPos",
              [](script::Object& self, script::Args args) {
                  const auto place = dynamic_cast<UICityMainUiCurrency&>(self).GetResDestPos(args[0].Int());
                  return place ? script::Value(script::PointTable(*place)) : script::Value();
              }}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass cityMainUiCurrencyView{"city.uicitymainuicurrency",
                                       {.layout = "ui/city/city_main_uicurrency.csb", .autoLayout = true},
                                       Make<UICityMainUiCurrency>};

}  // namespace
