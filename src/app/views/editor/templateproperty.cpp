#include "app/views/editor/templateproperty.h"

void TemplateProperty::onCreate(CallArgs) {
    AddBackground(*this, {0, 0, width_, viewconfig::listHeight});
    rows_.Make(define_, {0, viewconfig::listHeight}, viewconfig::sideWidth);
    auto show = [this] { rows_.Show(list_.Selected()); };
    ListenEditor(*this, {list_.kind.selectionChanged, list_.kind.dataChanged}, show);
    show();
}
