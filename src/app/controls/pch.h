// What most screens include, compiled once. Only headers that seldom change belong here.
#pragma once
#include "base/pch.h"

#include "app/controls/app.h"
#include "app/controls/component/askserver.h"
#include "app/controls/component/binding.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/markup.h"
#include "app/controls/component/popup.h"
#include "app/controls/component/portraitutil.h"
#include "app/controls/component/tableviewutil.h"
#include "app/controls/message/messagedelegate.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "rules/records/kept.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
