#include "app/controls/rooms.h"

#include "engine/layout.h"
#include "engine/picture.h"
#include "packages/mvc/viewclass.h"
#include "packages/mvc/viewresource.h"

using engine::ThePictures;

namespace {

constexpr size_t most = 3;  // backgrounds that stay loaded, 2.6 MB each

std::deque<engine::PicturePtr>& RecentRooms() {  // the last one first
    static auto* rooms = new std::deque<engine::PicturePtr>;
    return *rooms;
}

std::string RoomPictureOf(const std::string& viewName) {
    const ViewClass* view = ViewClass::Find(viewName);
    if (!view || view->layout.empty()) return {};
    for (const std::string& picture : engine::LayoutPictures(view->layout))
        if (picture.starts_with("art/room/")) return picture;
    return {};
}

}  // namespace

void KeepRoomLoaded(const std::string& viewName) {
    const std::string name = RoomPictureOf(viewName);
    if (name.empty()) return;
    const engine::PicturePtr room = ThePictures().Get(name);
    std::erase(RecentRooms(), room);
    RecentRooms().push_front(room);
    if (RecentRooms().size() > most) RecentRooms().pop_back();
}

void PreloadRooms(const std::vector<std::string>& viewNames) {
    for (const std::string& view : viewNames) {
        const std::string name = RoomPictureOf(view);
        ThePictures().LoadInBackground(name, [name](bool isLoaded) {
            const engine::PicturePtr room = isLoaded ? ThePictures().Get(name) : nullptr;
            if (!room || RecentRooms().size() >= most || std::ranges::count(RecentRooms(), room)) return;
            RecentRooms().push_back(room);
            room->texture->Id();  // uploads it, so that main memory no longer keeps its pixels
        });
    }
}

void KeepLastRoomOnly() {
    if (RecentRooms().size() > 1) RecentRooms().resize(1);
}

std::function<bool()> PreloadViewPictures(const std::string& viewName) {
    if (!ViewClass::Find(viewName)) return [] { return true; };
    std::vector<std::string> names = ViewResourceLoader::GetViewResTagAry(viewName);
    std::erase_if(names,
                  [](const std::string& name) { return !name.ends_with(".png") && !name.ends_with(".jpg"); });
    struct Art {
        bool isRead = false;
        std::vector<engine::PicturePtr> pictures;
    };
    const auto art = std::make_shared<Art>();
    ThePictures().LoadAll(names, [art, names] {
        for (const std::string& name : names) art->pictures.push_back(ThePictures().Find(name));
        art->isRead = true;
    });
    return [art] { return art->isRead; };
}
