#include "app/views/editor/simulator/tmplcheckview.h"

#include <sstream>

#include "engine/engine.h"
#include "engine/panel.h"
#include "script/script.h"

using namespace engine;

namespace {

constexpr float margin = 8, areaBottom = 100;
constexpr int titleFont = 32, lineFont = 16;
constexpr int aboveThePage = 2;

bool IsValidTable(const std::string& entries) {
    try {
        // Compiles the text without running it, since the entries can contain formulas.
        script::Compile("return {" + entries + "\n}", "entry");
        return true;
    } catch (const script::Error&) {
        return false;
    }
}

bool BoxContains(const Rect& box, Vec2 point) {
    return point.x > box.x && point.x < box.x + box.width && point.y > box.y && point.y < box.y + box.height;
}

}  // namespace

std::shared_ptr<TmplCheckView> TmplCheckView::Open(const std::string& title, const std::string& text,
                                                   std::function<void()> closed) {
    auto page = New<TmplCheckView>(title, text, std::move(closed));
    TheEngine().RunningScene()->AddChild(page, aboveThePage);
    return page;
}

TmplCheckView::TmplCheckView(const std::string& title, const std::string& text,
                             std::function<void()> closed) {
    Size screen = TheEngine().VisibleSize();
    SetAnchor({0, 0});
    SetSize(screen);
    SetName("checkview");
    auto ground = New<ColorLayer>(Color{255, 0, 0}, screen);
    ground->SetAnchor({0, 0});
    AddChild(ground);

    auto close = New<Text>("close", titleFont);
    close->SetAnchor({1, 1});
    close->SetPosition(screen.width - margin, screen.height - margin);
    close->SetName("close");
    close->OnClick([this, closed = std::move(closed)] {
        auto call = closed;
        RemoveFromParent();
        if (call) call();
    });
    auto caption = New<Text>(title, titleFont);
    caption->SetAnchor({0, 1});
    caption->SetPosition(margin, screen.height - margin);
    caption->SetName("title");
    AddChild(caption);
    AddChild(close, 1);

    auto area = New<Panel>();
    area->SetAnchor({0, 0});
    area->SetClipping(true);
    area->SetPosition(0, areaBottom);
    area->SetSize({screen.width, screen.height - margin - caption->GetSize().height - areaBottom});
    AddChild(area_ = area);
    content_ = New<Node>();
    content_->SetAnchor({0, 1});
    content_->SetName("content");
    area_->AddChild(content_);
    AddLines(text, screen.width);
    content_->SetPosition(0, area_->GetSize().height);

    ListenTouch({.began = [this](const Touch& touch) { return BeginDrag(touch); },
                 .moved = [this](const Touch& touch) { Drag(touch); },
                 .ended = [this](const Touch&) { return EndDrag(), true; },
                 .cancelled = [this](const Touch&) { EndDrag(); }});
}

void TmplCheckView::AddLines(const std::string& text, float width) {
    std::vector<std::shared_ptr<Text>> labels;
    std::istringstream lines(text);
    float height = 2 * margin;
    std::string line;
    do {
        line.clear();
        std::getline(lines, line);
        auto label = New<Text>(line, lineFont);
        label->SetBreakAnywhere(true);  // tables have few spaces where a line could break
        label->SetWrapWidth(width - 2 * margin);
        label->SetAnchor({0, 1});
        height += label->GetSize().height;
        labels.push_back(label);
    } while (lines.good());

    content_->SetSize({width, height});
    std::vector<Line> placed;
    float top = height - margin;
    for (const auto& label : labels) {
        Size size = label->GetSize();
        label->SetPosition(margin, top);
        content_->AddChild(label);
        top -= size.height;
        placed.push_back({label->GetText(), {margin, top, size.width, size.height}});
    }
    blocks_ = FindBlocks(placed);
    highlight_ = New<ColorLayer>(Color{0, 255, 0}, Size{});
    highlight_->SetAnchor({0, 0});
    highlight_->SetVisible(false);
    highlight_->SetName("highlight");
    content_->AddChild(highlight_, -1);
}

std::vector<Rect> TmplCheckView::FindBlocks(const std::vector<Line>& lines) {
    std::vector<Rect> blocks;
    std::string run;
    Rect box;
    for (size_t i = 1; i < lines.size(); ++i) {
        const Rect& line = lines[i].box;
        if (run.empty()) {
            run = lines[i].text;
            box = line;
        } else {
            run += "\n" + lines[i].text;
            box = {box.x, line.y, std::max(box.width, line.width), box.y + box.height - line.y};
        }
        if (!IsValidTable(run)) continue;
        blocks.push_back(box);
        run.clear();
    }
    return blocks;
}

bool TmplCheckView::BeginDrag(const Touch& touch) {
    float height = area_->ToLocal(touch.position).y;
    drags_ = height > 0 && height < area_->GetSize().height;
    touchStart_ = touch.position.y;
    contentStart_ = content_->Position().y;
    for (const Rect& block : blocks_) {
        if (!BoxContains(block, content_->ToLocal(touch.position))) continue;
        highlight_->SetPosition(block.x, block.y);
        highlight_->SetSize({block.width, block.height});
        highlight_->SetVisible(true);
        break;
    }
    return true;
}

void TmplCheckView::Drag(const Touch& touch) {
    if (!drags_) return;
    float top = contentStart_ + touch.position.y - touchStart_;
    content_->SetPosition(0, std::max(std::min(top, content_->GetSize().height), area_->GetSize().height));
}

void TmplCheckView::EndDrag() {
    drags_ = false;
    highlight_->SetVisible(false);
}
