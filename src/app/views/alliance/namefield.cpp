#include "app/views/alliance/namefield.h"

#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"

namespace {

std::string Trimmed(const std::string& text) {
    constexpr const char* blanks = " \t\r\n";
    size_t first = text.find_first_not_of(blanks);
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

}  // namespace

void NameField::Setup(Kind kind, const std::string& text, std::function<void(const std::string&)> typed) {
    constexpr int tinyLength = 3;
    if (kind == Name)
        rule_ = nameRule;
    else
        rule_ = {.nonAscii = false,
                 .more = [](int count) { return count == tinyLength ? "" : GetDesc("简称必须为3个字符"); }};
    typed_ = std::move(typed);
    editText->SetText(text);
    lbError->SetText("");
    imgResult->SetVisible(false);
    constexpr int wide = 2;  // a non-ASCII character counts as two, as in CheckInput
    editText->SetMaximumLength(kind == Name ? *nameRule.most : tinyLength, wide);
    editText->OnChange([this] { NotifyTyped(); });
    editText->OnReturn([this] { CheckText(); });
    editText->OnEnd([this] { CheckText(); });
}

void NameField::NotifyTyped() const {
    if (typed_) typed_(Text());
}

bool NameField::CheckText() {
    const std::string text = Trimmed(Text());
    if (text != Text()) editText->SetText(text);
    NotifyTyped();
    std::string error = CheckInput(Text(), rule_);
    ShowResult(error);
    return error.empty();
}

std::string NameField::ErrorText(const std::string& error) {
    constexpr std::string_view forbidden = "keyWords";
    size_t at = error.find(forbidden);
    if (at == std::string::npos) return GetDesc(TranslateServerText(error));
    at += forbidden.size() + 1;
    return GetDesc("不合法的字符", at < error.size() ? error.substr(at) : "");
}

void NameField::ShowResult(const std::string& error) {
    lbError->SetText(ErrorText(error));
    imgResult->SetVisible(true);
    imgResult->SetPicture(error.empty() ? "common/gou.png" : "common/cha.png");
}
