#include "app/views/alliance/communicate/feedlist.h"

#include "app/controls/app.h"
#include "app/views/alliance/communicate/uibasenode.h"
#include "engine/action.h"

using namespace engine;

namespace {

constexpr int fadeTag = 77105;
constexpr double fadeSeconds = 0.23;

// Returns the list's rows: the entries, newest first, with a time heading above the oldest entry and above
// each entry that came more than five minutes after the previous one.
ListRows MakeRowsWithTimes(FeedItems items) {
    constexpr int64_t pause = 300;
    std::stable_sort(items.begin(), items.end(),
                     [](const auto& a, const auto& b) { return a->time > b->time; });
    ListRows rows;
    for (size_t i = 0; i < items.size(); ++i) {
        rows.push_back(items[i]);
        if (i + 1 == items.size() || items[i]->time > items[i + 1]->time + pause)
            rows.push_back(std::make_shared<FeedItem>(CELL_TYPE::TIME, items[i]->time, nullptr));
    }
    return rows;
}

}  // namespace

FeedList::FeedList(Node& area, Widget& toNewest, std::function<void()> loadMore) : toNewest_(toNewest) {
    list_ = New<HugeList>(
        area.GetSize(),
        HugeListOptions{.viewName = "alliance.communicate.uibasenode",
                        .heightOf =
                            [](const script::Value& row, std::optional<float> known) {
                                return known ? known : UIBaseNode::CalculateCellH(row.GetOrThrow<FeedItem>());
                            },
                        .keyOf = [](const script::Value& row) { return row.GetOrThrow<FeedItem>().Key(); },
                        .kindOf = [](const script::Value& row) { return row.GetOrThrow<FeedItem>().type; },
                        .update = [](UIBaseNode& cell, const FeedItem& row) { cell.onUpdate(row); },
                        .loadMore = std::move(loadMore),
                        .hideStatus = true,
                        .fromBottom = true},
        ListRows(), true);  // the list counts as complete until the first Update
    FillArea(area, list_);
    list_->OnScroll([this](ScrollView::Scrolling) { ShowNewestButton(std::abs(list_->Offset().y) > 1); });
    toNewest_.SetVisible(false);
    toNewest_.SetOpacity(0);
    toNewest_.OnClick([this] { ScrollToNewest(true); });
}

void FeedList::Update(FeedItems items, bool complete) {
    ListRows rows = MakeRowsWithTimes(std::move(items));
    const auto key = [](const script::Value& row) { return row.GetOrThrow<FeedItem>().Key(); };
    if (!std::ranges::equal(rows, list_->Rows(), {}, key, key))
        list_->MarkAsJustShown();  // ignore taps for a moment, since rows may have moved under the finger
    list_->Update(std::move(rows), complete);
}

void FeedList::ScrollToNewest(bool animated) { list_->SetOffset({0, 0}, animated); }

void FeedList::ShowNewestButton(bool shown) {
    if (std::exchange(buttonShown_, shown) == shown) return;
    if (shown) toNewest_.SetVisible(true);
    toNewest_.StopAction(fadeTag);
    auto fade = Eased(FadeTo(fadeSeconds, shown ? 255 : 0),
                      Ease(Curve::Cubic, shown ? Direction::Out : Direction::In));
    toNewest_.Run(shown ? fade : Sequence({fade, Call([this] { toNewest_.SetVisible(false); })}), fadeTag);
}
