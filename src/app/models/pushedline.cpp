#include "app/models/pushedline.h"

#include "app/controls/screenturn.h"
#include "app/models/screens.h"
#include "config/alliance.h"
#include "message/player.h"
#include "rules/social/writtentext.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"

void FloatServerMessage(const push::Base_PushFloatMsg& notice) {
    const auto tmpl = Config<config::floatingtext>(notice.noticeId);
    if (!tmpl) return;
    std::vector<script::Value> texts;
    for (const std::string& text : notice.texts.value()) texts.emplace_back(TranslateServerText(text));
    const std::string line = localization.TranslateWithValues(tmpl.desc(), texts);
    ShowWhenScreenIsFree(ScreenPriority::Announcement, [line] {
        TellPlayer(line, true);
    });  // shown in the next scene if this one is being left
}
