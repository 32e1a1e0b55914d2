#include "rules/army/buffmanager.h"

namespace {
const ManagerClass<BuffManager> manager{"buff.buffmanager"};
}
