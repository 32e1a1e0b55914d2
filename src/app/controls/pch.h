// Headers that most screens include, compiled once. Add only headers that seldom change.
#pragma once
#include "base/pch.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/listening.h"
#include "app/controls/markup.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tableviewutil.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "rules/records/cached.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
