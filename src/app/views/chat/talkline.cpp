#include "app/views/chat/talkline.h"

std::vector<std::shared_ptr<TalkLine>> LinesOf(int64_t type) {
    constexpr int64_t pause = 30;
    std::vector<std::shared_ptr<TalkLine>> lines;
    for (const RecordPtr& talk : AllRecords("talk", {{"type", type}}))
        lines.push_back(std::make_shared<TalkLine>(talk));
    auto age = [](const auto& line) { return std::pair(line->talk->Int("time"), line->talk->dataId()); };
    std::sort(lines.begin(), lines.end(), [&](const auto& a, const auto& b) { return age(a) > age(b); });
    for (size_t i = 0; i < lines.size(); ++i)
        lines[i]->showTime =
            i + 1 == lines.size() || lines[i]->talk->Int("time") - lines[i + 1]->talk->Int("time") > pause;
    return lines;
}
