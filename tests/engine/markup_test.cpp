#include "base/markup.h"

#include <gtest/gtest.h>

using base::MarkupNode;
using base::ReadMarkup;

static std::string Shape(const MarkupNode& node) {
    if (node.name.empty() && !node.text.empty()) return "'" + node.text + "'";
    std::string out = node.name + "(";
    for (auto& [key, value] : node.attributes) out += key + "=" + value + " ";
    for (auto& child : node.children) out += Shape(child);
    return out + ")";
}

TEST(Markup, ReadsTagsAsPeopleWriteThem) {
    for (auto [text, shape] : {
             std::pair{"a <font color='#fff' size=\"2\">b</font>\n c",
                       "('a 'font(color=#fff size=2 'b')'\n c')"},
             {"<lang tag='__en' val='it&quot;s &lt;'>x", "(lang(tag=__en val=it\"s < 'x'))"},
             {"<a><b>x</a>y", "(a(b('x'))'y')"},
             {"1 < 2 && 3 > 2 &amp;", "('1 ''< 2 && 3 > 2 &')"},
             {"<img src=a.png/>t<br>u</nothing>", "(img(src=a.png )'t'br()'u')"},
             {"<a b='open", "('<a b='open')"},
             {"", "()"},
         })
        EXPECT_EQ(Shape(ReadMarkup(text)), shape) << text;
    std::string deep;
    for (int i = 0; i < 100000; ++i) deep += "<a>";
    ReadMarkup(deep);
    EXPECT_EQ(Shape(ReadMarkup(base::EscapeMarkup("<b>&amp;"))), "('<b>&amp;')");
}
