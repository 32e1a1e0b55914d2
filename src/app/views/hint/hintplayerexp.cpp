#include "app/controls/hintbase.h"

namespace {

class HintPlayerExp final : public HintBase {};  // the layout contains all texts

const ViewClass hintPlayerExpView{
    "hint.hintplayerexp", {.layout = "ui/city/hint_player_exp.csb"}, Make<HintPlayerExp>};

}  // namespace
