#include "rules/tables/inputcheck.h"

#include "base/utf8.h"
#include "rules/tables/localization.h"

std::string CheckInput(const std::string& text, const InputRule& rule) {
    int count = 0;
    for (size_t at = 0; at < text.size();) {
        auto lead = static_cast<unsigned char>(text[at]);
        if (!rule.symbols && lead < 128 && !std::isalnum(lead)) return GetDesc("请勿包含特殊符号");
        if (!rule.nonAscii && lead >= 128) return GetDesc("只能使用数字和英文字母");
        const int length = base::Utf8SequenceLength(lead);
        count += length == 1 ? 1 : 2;
        at += static_cast<size_t>(length);
    }
    const auto isUnseen = [](char32_t c) { return base::IsInvisible(c) || base::IsBlank(c); };
    if (!rule.symbols && std::ranges::any_of(base::Utf8Decode(text), isUnseen))
        return GetDesc("请勿包含特殊符号");
    if (rule.most && count > *rule.most) return GetDesc("请勿超过{1}个字符", *rule.most);
    if (rule.least && count < *rule.least) return GetDesc("不能少于{1}个字符", *rule.least);
    return rule.more ? rule.more(count) : std::string();
}
