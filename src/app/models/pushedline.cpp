#include "app/models/pushedline.h"

#include "app/controls/screenturn.h"
#include "app/models/screens.h"
#include "native/netmsg.h"
#include "rules/social/writtentext.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"

void FloatServerMessage(const TqrNetMsg& message) {
    const script::Table tmpl = Config("floatmsg", message.ReadLLong());
    if (!tmpl) return;
    std::vector<script::Value> texts(static_cast<size_t>(std::clamp<int64_t>(message.ReadLLong(), 0, 9)));
    for (script::Value& text : texts) text = TranslateServerText(message.ReadString());
    const std::string line = localization.TranslateWithValues(tmpl.Text("desc"), texts);
    ShowWhenScreenIsFree(ScreenPriority::Announcement, [line] {
        TellPlayer(line, true);
    });  // shown in the next scene if this one is being left
}
