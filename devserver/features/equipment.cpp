// New extra attributes for equipment.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/economy/itemmanager.h"

namespace dev {
namespace {

constexpr int64_t extraKinds = 8;

// Locked attributes stay; the others become the next kind, with a value that goes up and down.
const On roll{MSG_TAG::Equip_RandExAttr, [](Lord& lord, const TqrNetMsg& request) {
                  World& world = lord;
                  Row& piece = world.Must("equip", {{"dataId", request.ReadLLong()}});
                  std::set<int64_t> locked;
                  for (int count = request.ReadCount(); count > 0; --count) {
                      Row& extra = world.Must("equipExAttr", {{"dataId", request.ReadLLong()}});
                      Need(extra.Int("equipId") == piece.id(), "没有可以洗练的附加属性");
                      locked.insert(extra.id());
                  }
                  std::vector<Row*> extras = world.All("equipExAttr", {{"equipId", piece.id()}});
                  Need(locked.size() < extras.size(), "没有可以洗练的附加属性");
                  script::Table row = Items().GetEquipRandExAttrTemplate(
                      Items().GetEquipTemplate(piece.Int("tmplId")).Int("grade"));
                  Need(bool(row), "该装备不能洗练");
                  CostList price = ReadCosts(row.Sub("cost"));
                  for (Cost cost : ReadCosts(row.Sub("lockCost"))) {
                      cost.value *= static_cast<double>(locked.size());
                      if (cost.value > 0) price.push_back(cost);
                  }
                  Pay(lord, price);
                  for (Row* extra : extras) {
                      bool stays = locked.contains(extra->id());
                      int64_t former = extra->Int(extra->Int("randTmplId") ? "randTmplId" : "tmplId");
                      int64_t next = stays ? extra->Int("tmplId") : former % extraKinds + 1;
                      int64_t most = Items().GetEquipExAttrTemplate(next).Int("attrValueMax");
                      extra->Set("lock", stays);
                      extra->Set("randTmplId", next);
                      extra->Set("randValue", stays ? extra->Int("value")
                                                    : std::max<int64_t>(1, most * (next % 4 + 1) / 5));
                  }
                  lord.Reply(request, "");
              }};

const On keep{MSG_TAG::Equip_RandExAttrSave, [](Lord& lord, const TqrNetMsg& request) {
                  Row& piece = lord.Must("equip", {{"dataId", request.ReadLLong()}});
                  bool takesNew = request.ReadLLong() == 1;
                  for (Row* extra : lord.All("equipExAttr", {{"equipId", piece.id()}})) {
                      if (takesNew && extra->Int("randTmplId")) {
                          extra->Set("tmplId", extra->Int("randTmplId"));
                          extra->Set("value", extra->Int("randValue"));
                      }
                      extra->Set("randTmplId", 0);
                      extra->Set("randValue", 0);
                  }
                  lord.Reply(request, "");
              }};

}  // namespace
}  // namespace dev
