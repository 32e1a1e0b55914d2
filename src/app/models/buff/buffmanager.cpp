#include "app/models/buff/buffmanager.h"

namespace {
const ManagerClass<BuffManager> manager{"buff.buffmanager"};
}
