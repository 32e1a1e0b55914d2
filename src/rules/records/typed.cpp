#include "rules/records/typed.h"

#include "rules/records/makerecord.h"

void record::SetFields(Record& record, const RecordFilter& fields) {
    for (const FieldValue& field : fields) record.Set(field.name, field.value);
}

void record::AddAmounts(Record& record, const RecordFilter& amounts) {
    for (const FieldValue& amount : amounts) record.Add(amount.name, amount.value.AsInt());
}

RecordPtr MakeRecord(const RecordSchema& schema, int64_t dataId) {
    return MakeRecord<Plain>(schema.tag, schema, dataId);
}
