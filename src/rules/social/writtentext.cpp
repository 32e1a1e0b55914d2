#include "rules/social/writtentext.h"

#include "rules/tables/localization.h"

std::string WrittenText(const Record& record, const std::string& field) {
    const std::string& text = record.Text(field);
    return record.Int(field + "Markup") ? localization.GetHtmlDesc(text) : text;
}
