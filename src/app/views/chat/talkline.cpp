#include "app/views/chat/talkline.h"

#include "record/social.h"

TalkLines ReadTalkLines(int64_t type, const TalkLines& known) {
    constexpr int64_t pause = 30;
    const int64_t own = PlayerId();
    struct TalkEntry {
        int64_t time, id;
        PtrTo<record::talk> talk;
    };
    std::vector<TalkEntry> all;
    for (auto& talk : AllRecords<record::talk>({.type = type}))
        all.push_back({talk->time(), talk->dataId(), std::move(talk)});
    const auto isNewer = [](const auto& a, const auto& b) {
        return std::pair(a.time, a.id) > std::pair(b.time, b.id);
    };
    std::ranges::sort(all, isNewer);

    TalkLines lines;
    lines.reserve(all.size());
    auto former = known.begin();
    for (TalkEntry& entry : all) {
        while (former != known.end() &&
               isNewer(TalkEntry{(*former)->time, (*former)->talk->dataId(), nullptr}, entry))
            ++former;
        if (former != known.end() && (*former)->talk == entry.talk && (*former)->time == entry.time)
            lines.push_back(*former);
        else
            lines.push_back(
                std::make_shared<TalkLine>(entry.talk, entry.time, entry.talk->talkPlayerId() == own));
    }
    for (size_t i = 0; i < lines.size(); ++i)
        lines[i]->showTime = i + 1 == lines.size() || lines[i]->time - lines[i + 1]->time > pause;
    return lines;
}
