#include "tools/gallery.h"

#include "base/format.h"
#include "engine/action.h"
#include "engine/clipping.h"
#include "engine/engine.h"
#include "engine/layout.h"
#include "engine/loadingbar.h"
#include "engine/program.h"
#include "engine/radialprogress.h"
#include "engine/rendertexture.h"
#include "engine/shapes.h"
#include "engine/skeleton.h"
#include "engine/tableview.h"
#include "engine/text.h"
#include "engine/tilemap.h"

using namespace engine;

namespace {

constexpr Color gold{0xf2, 0xbb, 0x4a}, sky{0x5a, 0xa6, 0xd6}, rose{0xe0, 0x61, 0x4a}, mist{0x9a, 0xa8, 0xc0};

template <class T>
std::shared_ptr<T> Put(Node& parent, std::shared_ptr<T> node, float x, float y) {
    node->SetPosition(x, y);
    parent.AddChild(node);
    return node;
}

void ShowShapes(Node& card) {
    auto shapes = Put(card, New<Shapes>(), 0, 0);
    shapes->AddPolygon({{20, 20}, {90, 20}, {90, 50}, {50, 50}, {50, 90}, {20, 90}}, sky, 3, {255, 255, 255});
    shapes->AddCircle({130, 55}, 30, rose, 4, gold);
    shapes->AddLine({20, 110}, {160, 130}, 4, gold);

    auto stencil = New<Image>("icon/clipping/herohead2.png");
    auto clipped = Put(card, New<ClippingNode>(stencil), 220, 60);
    clipped->AddChild(New<Image>("icon/head/311.png"));

    auto ring = Put(card, New<RadialProgress>(Image("art/close.png")), 310, 60);
    ring->Run(Forever(Tween(3, [](Node& node, double progress) {
        static_cast<RadialProgress&>(node).SetPercentage(static_cast<float>(progress) * 100);
    })));
}

void ShowEasing(Node& card) {
    struct Named {
        const char* name;
        Curve curve;
    };
    float width = card.GetSize().width - 24, row = (card.GetSize().height - 16) / 5,
          y = card.GetSize().height - 8 - row / 2;
    for (auto [name, curve] : {Named{"二次", Curve::Quadratic},
                               {"三次", Curve::Cubic},
                               {"四次", Curve::Quartic},
                               {"五次", Curve::Quintic},
                               {"正弦", Curve::Sine}}) {
        auto label = Put(card, New<Text>(name, 16), 12, y);
        label->SetAnchor({0, 0.5f});
        label->SetTextColor(mist);
        float place = 60;
        for (Direction direction : {Direction::In, Direction::Out, Direction::InOut}) {
            float reach = (width - 60) / 3 - 24;
            // The curve itself, and a dot that follows it.
            auto shapes = Put(card, New<Shapes>(), place, y - row / 2 + 3);
            Rate rate = Ease(curve, direction);
            Vec2 last;
            for (int i = 1; i <= 24; ++i) {
                Vec2 next{reach * static_cast<float>(i) / 24, (row - 6) * static_cast<float>(rate(i / 24.))};
                shapes->AddLine(last, next, 2, sky);
                last = next;
            }
            auto dot = Put(*shapes, New<Image>("art/dot.png"), 0, 0);
            dot->SetScale(0.5f);
            dot->Run(
                Forever(Sequence({Eased(MoveTo(1.5, {0, row - 6}), rate), Wait(0.3), MoveTo(0, {0, 0})})));
            place += reach + 24;
        }
        y -= row;
    }
}

void ShowLists(Node& page) {
    auto scroll = page.Find<ScrollView>("scroll");
    scroll->SetInnerSize({scroll->GetSize().width, 400});
    for (int i = 0; i < 8; ++i)
        Put(scroll->Content(), New<Image>(base::Format("icon/item/weapon%d.png", i % 5 + 1)), 75,
            400 - 25 - static_cast<float>(i) * 50)
            ->SetScale(0.5f);
    scroll->ScrollToTop();

    auto table = page.Find<TableView>("table");
    float width = table->GetSize().width;
    table->SetSource({.count = [] { return 1000; },
                      .size = [width](int) { return Size{width, 36}; },
                      .cell =
                          [width](TableView& list, int index) {
                              CellPtr cell = list.TakeFreeCell();
                              if (!cell) {
                                  cell = New<TableCell>();
                                  cell->SetSize({width, 36});
                                  auto row = Put(*cell, New<Image>("art/row.png"), width / 2, 18);
                                  row->SetSlice(14);
                                  row->SetSize({width - 4, 34});
                                  Put(*cell, New<Text>("", 18), width / 2, 18)->SetName("text");
                              }
                              cell->Find<Text>("text")->SetText(base::Format("第 %d 行", index + 1));
                              return cell;
                          }});
    table->Reload();
}

void ShowMaps(Node& card) {
    const char* text =
        R"(<map width="6" height="4" tilewidth="64" tileheight="64"><tileset firstgid="1" tilewidth="64" tileheight="64">
        <image source="ground.png" width="256" height="128"/></tileset><layer><data encoding="csv">1,1,2,8,1,1, 1,6,6,8,2,1, 6,6,4,8,3,3, 6,4,4,8,5,7</data></layer></map>)";
    Put(card, TileMap::FromText(text, "worldmap/tiledmap/", "gallery"), 12, 16)->SetScale(0.55f);

    // A figure drawn once into a texture, and shown twice.
    auto figure = New<Skeleton>("skeleton/soldier/1302/skeleton.json");
    figure->SetPosition(50, 10);
    RenderTexture texture({100, 120});
    texture.Draw(*figure);
    for (int i = 0; i < 2; ++i)
        Put(card, New<Image>(texture.GetPicture()), 250 + static_cast<float>(i) * 70, 75)
            ->SetTint(i ? gold : Color{});
}

}  // namespace

NodePtr MakeGallery() {
    NodePtr page = LoadLayout("ui/debug/gallery.csb");
    page->SetSize(TheEngine().VisibleSize());
    page->Find<Image>("grey")->SetProgram(&Program::Grey());
    page->Find<Slider>("slider")->SetPercent(40);
    ShowShapes(*page->Find("shapes"));
    ShowEasing(*page->Find("easing"));
    ShowLists(*page);
    ShowMaps(*page->Find("maps"));
    return page;
}
