#include "rules/army/buffmanager.h"

namespace {
const ManagerClass<BuffManager> buffManager{"buff.buffmanager"};
}
