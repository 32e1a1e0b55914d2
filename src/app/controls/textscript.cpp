// Gives scripts in the data functions for texts: translation, and conversion of values to texts and back.
#include "app/controls/languages.h"
#include "app/controls/scriptmodule.h"
#include "base/format.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
#include "rules/tables/serialize.h"
#include "script/script.h"

namespace {

using script::Args;
using script::Field;
using script::Function;
using script::Method;
using script::Object;
using script::Table;
using script::Value;
using script::Variable;

// Converts a text, or every text in a table in place.
template <auto convert>
Value ConvertTextsIn(const Value& value) {
    const auto call = [](const std::string& text) { return std::string((localization.*convert)(text)); };
    if (value.type() == script::Type::Text) return call(value.RawText());
    if (const Table table = value.AsTable()) script::ConvertTexts(table, table, call, true);
    return value;
}

Value Languages() {
    Table languages = Table::New();
    for (const Localization::Language& language : Localization::LANGUAGES)
        languages.Append(Table::New({{"name", language.name}, {"tag", language.tag}}));
    return languages;
}

const ScriptModule textsModule{
    "common.localization",
    {{"GetDesc",
      [](Object&, Args args) {
          return script::Results(localization.DescribeAll(args[0].Text(), ListOf(args.From(1))));
      }},
     {"GetErrDesc", Method<[](int64_t code) { return GetDesc(base::Format("0x%X", code)); }>},
     {"GetDescChnOnly", Method<&Localization::GetDescChnOnly>},
     {"DoApplyLanguageObject", Method<&ConvertTextsIn<&Localization::GetDescChnOnly>>},
     {"GetHtmlDesc", Method<[](const std::string& text) { return localization.GetHtmlDesc(text); }>},
     {"GetHtmlDescFunc", Method<[](const std::string& text, const Function& more) {
          return localization.GetHtmlDesc(text, [&](const Localization::Pairs& pairs) {
              Localization::Pairs added;
              for (const script::Entry& pair : more(script::ToScript(pairs).first).AsTable().Entries())
                  added[pair.key.Text()] = pair.value.Text();
              return added;
          });
      }>},
     {"GetZhNum", Method<&Localization::GetZhNum>},
     {"ApplyLineBreakWithoutSpace", Method<[](Object&) {}>},  // no effect: Thai lines break between words
     {"GetUserFont", Method<[] { return userFont; }>},
     {"GetUserGreen", Method<&GetUserGreen>},
     {"GetUserRed", Method<&GetUserRed>},
     // Languages.
     {"LANGUAGES", Field<&Languages>},
     {"languageTag", Field<&Localization::GetLanguageTag>},
     {"isMultiLanguage", Field<&Localization::isMultiLanguage>},
     {"InitLanguage", Method<&Localization::InitLanguage>},
     {"DefaultLanguage", Method<&DefaultLanguage>},
     {"GetDeviceLanguageTag", Method<&GetDeviceLanguageTag>},
     {"GetLanguageTag", Method<&Localization::GetLanguageTag>},
     {"GetLanguageName", Method<&Localization::GetLanguageName>},
     {"GetLanguageIndex", Method<&Localization::GetLanguageIndex>},
     {"SetMultiLanguage", Method<&SetMultiLanguage>},
     {"DoApplyPicResourceObject", Method<&ConvertTextsIn<&Localization::DoApplyPicResourceObject>>},
     {"DoApplyCsbResourceObject", Method<&ConvertTextsIn<&Localization::DoApplyPicResourceObject>>}}};

// Converts a text back to the value that it describes. The text is only read as data and never run as code,
// because it may come from outside the program.
Value ReadValue(const Value& text) {
    if (text.type() >= script::Type::Table)
        throw script::Error(base::Format("can not unserialize a %s type.", TypeName(text.type())));
    if (text.type() != script::Type::Text) return text;
    try {
        return text.RawText().empty() ? Value() : Serialize.Translate(script::ReadLiteral(text.RawText()));
    } catch (const script::Error&) {
        return {};
    }
}

const ScriptModule serializerModule{
    "common.Serialize",
    {{"serialize",
      Method<[](const Value& value) { return value.IsNil() ? value : Value(Serialize.serialize(value)); }>},
     {"unserialize", Method<&ReadValue>},
     {"refreshStringConvert", Method<&TranslateConfigs>},
     {"stringConvertFunc", Variable<&Serializer::stringConvertFunc>}}};

}  // namespace
