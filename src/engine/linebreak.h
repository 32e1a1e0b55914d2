#pragma once

namespace engine {

// Whether two neighbouring characters may stand on different lines at all: marks stay with their letter, closing signs with
// what they close, opening ones with what they open.
bool MaySplit(char32_t last, char32_t next);

// Whether a line is best broken there: at spaces and between Chinese, Japanese and Korean characters; with `anywhere`
// wherever it may be split.
bool MayBreak(char32_t last, char32_t next, bool anywhere);

}  // namespace engine
