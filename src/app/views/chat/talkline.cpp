#include "app/views/chat/talkline.h"

TalkLines LinesOf(int64_t type, const TalkLines& known) {
    constexpr int64_t pause = 30;
    const int64_t own = PlayerId();
    struct Told {
        int64_t time, id;
        RecordPtr talk;
    };
    std::vector<Told> all;
    for (RecordPtr& talk : AllRecords("talk", {{"type", type}}))
        all.push_back({talk->Int("time"), talk->dataId(), std::move(talk)});
    const auto isNewer = [](const auto& a, const auto& b) {
        return std::pair(a.time, a.id) > std::pair(b.time, b.id);
    };
    std::ranges::sort(all, isNewer);

    TalkLines lines;
    lines.reserve(all.size());
    auto former = known.begin();
    for (Told& told : all) {
        while (former != known.end() &&
               isNewer(Told{(*former)->time, (*former)->talk->dataId(), nullptr}, told))
            ++former;
        if (former != known.end() && (*former)->talk == told.talk && (*former)->time == told.time)
            lines.push_back(*former);
        else
            lines.push_back(
                std::make_shared<TalkLine>(told.talk, told.time, told.talk->Int("talkPlayerId") == own));
    }
    for (size_t i = 0; i < lines.size(); ++i)
        lines[i]->showTime = i + 1 == lines.size() || lines[i]->time - lines[i + 1]->time > pause;
    return lines;
}
