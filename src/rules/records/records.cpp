#include "rules/records/records.h"

#include "record/player.h"
#include "rules/records/playerdatamgr.h"
#include "base/mismatch.h"

namespace {

PlayerDataMgr& Store() { return GetManager<PlayerDataMgr>(); }

}  // namespace

RecordPtr GetRecord(const TagName& tag, int64_t dataId) { return Store().GetPlayerData(tag, dataId); }

RecordPtr OneRecord(const TagName& tag, const RecordFilter& filter) {
    return Store().GetPlayerDataOne(tag, filter);
}

RecordList AllRecords(const TagName& tag, const RecordFilter& filter) {
    return Store().GetPlayerDataAll(tag, filter);
}

PtrTo<record::player> PlayerRecord() {
    auto player = OneRecord<record::player>();
    if (!player) throw base::Mismatch("there is no player yet");
    return player;
}

RecordPtr RecordArgument(const script::Args& args, size_t index, std::initializer_list<const char*> tags) {
    const script::Value& given = args[index];
    const bool isId = given.type() == script::Type::Number;
    const RecordPtr record = isId ? GetRecord(*tags.begin(), given.Int()) : RecordPtr(given.As<Record>());
    if (!record || std::ranges::find(tags, record->tag()) == tags.end())
        args.ThrowWrongArgument(index, std::string("a record of ") + *tags.begin());
    return record;
}

int64_t PlayerId() { return Store().PlayerId(); }
