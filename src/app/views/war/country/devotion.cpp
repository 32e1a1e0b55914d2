#include "app/views/war/country/devotion.h"

#include "app/controls/binding.h"
#include "app/views/base/features.h"
#include "rules/economy/droptypes.h"
#include "rules/war/countrylevel.h"

void ShowDevotion(engine::Widget& field, engine::Text& value) {
    SetLocalString(value, SeasonDevotion());
    field.OnClick(
        [&field] { OpenHint(field, HintSide::Down, "hint.hintcost", Drop(DROP_TYPE::WarDevote, 0, 1)); });
}
