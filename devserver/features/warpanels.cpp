// War teams, and the season's rankings, tasks, treasure and promotion.
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

}  // namespace
}  // namespace dev
