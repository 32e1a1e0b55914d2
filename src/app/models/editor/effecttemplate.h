#pragma once
#include "app/models/editor/kindcatalogue.h"

extern const KindCatalogue EffectTemplates;  // kinds of buff effects
script::Table EffectDefault();               // a new effect, without its id
