#include "app/models/channel/platparam.h"

#include "base/log.h"
#include "base/text.h"
#include "base/utf8.h"
#include "engine/http.h"
#include "script/json.h"

script::Table GetPlatParam(const script::Table& map, const std::vector<script::Table>& sources) {
    script::Table result = script::Table::New();
    auto resolve = [sources, result](const script::Value& name) -> script::Value {
        for (const script::Table& source : sources)
            if (script::Value value = source ? source[name.RawText()] : script::Value(); !value.IsNil())
                return value;
        script::Value own = result[name.RawText()];
        return own.IsTrue() ? own : script::Value();
    };
    script::Function resolver =
        script::Function::Native([resolve](script::Args args) { return resolve(args[0]); });
    auto store = [&](const std::string& name, const script::Value& rule) {
        if (rule.type() == script::Type::Function)
            result.Set(name, rule.AsFunction()(resolver));
        else if (rule.type() == script::Type::Text)
            result.Set(name, resolve(rule));
    };
    std::vector<script::Entry> entries = map.Entries();
    for (const script::Entry& entry : entries)
        if (entry.key.type() == script::Type::Text) store(entry.key.RawText(), entry.value);
    for (const script::Entry& entry : entries)
        if (entry.key.type() == script::Type::Number) store(entry.value["tag"].Text(), entry.value["val"]);
    return result;
}

// Joins parameters to the body of a web form. The settings' maps escape values themselves where necessary.
// Only "&" is escaped here, since it would split a value.
std::string EncodeFormBody(const script::Table& params) {
    std::string body;
    for (const script::Entry& entry : params.Entries()) {
        // WriteJson keeps all digits of a number, e.g. of a player's id.
        const bool isNumber = entry.value.type() == script::Type::Number;
        std::string value = isNumber ? script::WriteJson(entry.value) : entry.value.Text();
        base::ReplaceAll(value, "&", "%26");
        body += (body.empty() ? "" : "&") + entry.key.Text() + "=" + value;
    }
    return body;
}

void DoHttpReq(const std::string& address, const script::Table& params,
               std::function<void(const engine::HttpReply& reply)> done) {
    engine::SendHttp({.address = address, .body = EncodeFormBody(params), .post = true}, std::move(done));
}

namespace {

// Replaces each two-byte character of a text by "?". This is for texts that aren't UTF-8, but in a two-byte
// encoding, where the second byte can look like a backslash.
std::string WithoutWideCharacters(std::string_view text) {
    std::string plain;
    for (size_t at = 0; at < text.size(); ++at)
        if (static_cast<unsigned char>(text[at]) < 0x80)
            plain += text[at];
        else
            plain += '?', ++at;
    return plain;
}

}  // namespace

script::Table ReadJsonReply(const engine::HttpReply& reply) {
    if (reply.status != 200) return {};
    for (const std::string& text : {base::RepairUtf8(reply.body), WithoutWideCharacters(reply.body)}) try {
            return script::ReadJson(text, "the account server's reply").AsTable();
        } catch (const std::exception&) {  // not logged, since its text quotes the reply
        }
    printInfo("the account server's reply isn't valid JSON");
    return {};
}
