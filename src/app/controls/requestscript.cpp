// What data texts reach of the frame: notifications, events, requests and resources.
#include "app/controls/eventhandler.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/scriptmodule.h"
#include "packages/resource/resource.h"
#include "rules/records/record.h"
#include "rules/tables/config.h"

namespace {

using engine::Node;
using script::Args;
using script::Field;
using script::Function;
using script::Method;
using script::Object;
using script::Table;
using script::Value;

// ---- notifications and events

Value ChangedOf(const Change& change) {
    if (change.records.empty() && !change.value.IsNil()) return change.value;
    Table records = Table::New();
    for (const auto& [id, record] : change.records) records.Set(id, record ? Value(record) : Value(1));
    return records;
}

// Of PLAYERDATA_CHANGE: what changed stands in the first parameter, by its key.
Notification NotificationOf(Args args) {
    Notification notification{static_cast<int>(args[0].Int()), ListOf(args.From(1)), nullptr};
    if (notification.m_nType != NOTIFY_TAG::PLAYERDATA_CHANGE) return notification;
    auto changes = std::make_shared<ChangeSet>();
    for (const script::Entry& change : args[1].AsTable().Entries())
        (*changes)[change.key.Text()].value = change.value;
    notification.changes = changes;
    return notification;
}

// Listeners are taken away by the function that was given.
template <class Id>
class ScriptListeners {
  public:
    void Keep(const Value& place, const Function& function, Id id) { kept_.push_back({place, function, id}); }
    std::vector<Id> Take(const Value& place, const Function& function) {
        std::vector<Id> ids;
        std::erase_if(kept_, [&](const Listener& listener) {
            if (!(listener.place == place && listener.function == function)) return false;
            ids.push_back(listener.id);
            return true;
        });
        return ids;
    }

  private:
    struct Listener {
        Value place;
        Function function;
        Id id;
    };
    std::vector<Listener> kept_;
};
auto& NotifyListeners() {
    static auto* listeners = new ScriptListeners<NotificationBus::ListenerId>;
    return *listeners;
}
auto& EventListeners() {
    static auto* listeners = new ScriptListeners<EventRegistry::Key>;
    return *listeners;
}

const ScriptModule notificationsModule{
    "common.NotifyDispatch",
    {{"AddNotification", [](Object&, Args args) { NotifyDispatch.AddNotification(NotificationOf(args)); }},
     {"DispatchNotification",
      [](Object&, Args args) { NotifyDispatch.DispatchNotification(NotificationOf(args)); }},
     {"AddNotifyListener",  // called with what was bound here, then with the notification's parameters
      [](Object&, Args args) {
          const Function function = args[1].AsFunction();
          const auto heard = [function, bound = ListOf(args.From(2))](const Notification& notification) {
              std::vector<Value> values = bound;
              values.insert(values.end(), notification.m_Params.begin(), notification.m_Params.end());
              function.Call(Args(values.data(), values.size()));
          };
          NotifyListeners().Keep(args[0], function,
                                 NotifyDispatch.AddNotifyListener(static_cast<int>(args[0].Int()), heard));
      }},
     {"RemoveNotifyListener", Method<[](int type, const Function& function) {
          const auto ids = NotifyListeners().Take(type, function);
          for (const auto id : ids) NotifyDispatch.RemoveNotifyListener(type, id);
          return !ids.empty();
      }>}}};

const ScriptModule eventsModule{
    "common.EventHandler",
    {{"RegisterListener", Method<[](const std::string& event, const Function& function) {
          const EventRegistry::Key key = EventHandler.RegisterListener(event, [function] { function(); });
          EventListeners().Keep(event, function, key);
          return key;
      }>},
     {"UnRegisterListener",
      Method<[](const std::string& event, int key) { EventHandler.UnRegisterListener(event, key); }>},
     {"UnRegisterListenerByHandler", Method<[](const std::string& event, const Function& function) {
          for (const auto key : EventListeners().Take(event, function))
              EventHandler.UnRegisterListener(event, key);
      }>},
     {"Execute", Method<[](const std::string& event) { EventHandler.Execute(event); }>}}};

void ListenByText(Node* owner, const Value& keys, const Function& listener) {
    ListenKeys tags = script::Convert<ListenKeys>::From(keys);
    if (!keys.RawText().empty()) tags = {keys.RawText()};
    const auto heard = [listener](const std::string& key, const Change& change) {
        key.empty() ? listener(1) : listener(key, ChangedOf(change));
    };
    owner ? ListenPlayerDataChange(*owner, tags, heard) : ListenPlayerDataChange(tags, heard);
}

const ScriptModule changesModule{
    "component.viewUtil",
    {{"ListenPlayerDataChange", Method<&ListenByText>},
     {"DispatchPlayerDataChange", Method<&DispatchPlayerDataChange>},
     {"DispatchPlayerDataChangeImmediately", Method<&DispatchPlayerDataChangeImmediately>},
     {"RemovePlayerDataChange", Method<&RemovePlayerDataChange>}}};

// ---- requests

// A reply, read value by value.
class ReplyReader final : public Object {
  public:
    explicit ReplyReader(const TqrNetMsg& message) : message_(message) {}
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{{"ReadNumber", Method<&ReplyReader::ReadNumber>},
                                             {"ReadLLong", Method<&ReplyReader::ReadNumber>},
                                             {"ReadString", Method<&ReplyReader::ReadString>}};
        return &methods;
    }
    std::string ScriptName() const override { return "reply"; }

  private:
    double ReadNumber() { return message_.ReadNumber(); }
    std::string ReadString() { return message_.ReadString(); }
    TqrNetMsg message_;
};

MessageDelegate::Reply ReadBy(const Function& function) {
    return [function](const TqrNetMsg& message) {
        function(script::ObjectPtr(std::make_shared<ReplyReader>(message)));
    };
}

const ScriptModule tagsModule{"message", {{"MSG_TAG", Field<[] { return Config("messagetags"); }>}}};
const ScriptModule requestsModule{
    "message.MsgDelegate",
    {{"SendSimpleMsg",
      [](Object&, Args args) {
          MsgDelegate.SendSimpleWaitingMsg(static_cast<int>(args[0].Int()), ListOf(args.From(1)), false);
      }},
     {"SendSimpleWaitingMsg",
      Method<[](int tag, const std::vector<Value>& values, bool wait, const Function& reply) {
          MsgDelegate.SendSimpleWaitingMsg(tag, values, wait, reply ? ReadBy(reply) : nullptr);
      }>},
     {"AddMsgHandle",
      Method<[](int tag, const Function& handler) { MsgDelegate.AddMsgHandle(tag, ReadBy(handler)); }>},
     {"UnWaitMsg", Method<[](int tag) { MsgDelegate.UnWaitMsg(tag); }>},
     {"Reset", Method<[] { MsgDelegate.Reset(); }>},
     {"GetWaitingDesc", Method<[] { return MsgDelegate.GetWaitingDesc(); }>},
     {"LockSendMsg", Method<[](const std::string& key) { MsgDelegate.LockSendMsg(key); }>},
     {"UnLockSendMsg", Method<[](const std::string& key) { MsgDelegate.UnLockSendMsg(key); }>},
     {"setMsgTypeMapping", Method<[](int tag, int mapped) { MsgDelegate.setMsgTypeMapping(tag, mapped); }>},
     {"removeMsgTypeMapping", Method<[](int tag) { MsgDelegate.removeMsgTypeMapping(tag); }>},
     {"clearMsgTypeMapping", Method<[] { MsgDelegate.clearMsgTypeMapping(); }>}}};

// ---- resources

// Loads, then calls back with the name and whatever else was given. The flag whether the load counts may be left out.
template <auto load>
void LoadByText(Args args) {
    const std::string name = args[0].Text();
    const size_t at = args[1].AsFunction() ? 1 : 2;
    std::vector<Value> told = ListOf(args.From(at + 1));
    told.insert(told.begin(), name);
    const auto loaded = [function = args[at].AsFunction(), told](const std::string&) {
        if (function) function.Call(Args(told.data(), told.size()));
    };
    (RES.*load)(name, loaded, at == 1 || args[1].IsNil() || args[1].Truth());
}

const ScriptModule resourcesModule{
    "RES",
    {{"hasRes", Method<[](const std::string& name) { return RES.hasRes(name); }>},
     {"loadConfig", Method<[](const std::string& path) { RES.config.loadConfig(path); }>},
     {"createGroup", Method<[](const std::string& name, const std::vector<std::string>& keys, bool replace) {
          return RES.config.createGroup(name, keys, replace);
      }>},
     {"removeGroup", Method<[](const std::string& name) { RES.config.removeGroup(name); }>},
     {"loadRes", Method<[](const std::string& name, bool counts) { RES.loadRes(name, counts); }, true>},
     {"loadResAsync", [](Object&, Args args) { LoadByText<&ResourceManager::loadResAsync>(args); }},
     {"loadGroup", [](Object&, Args args) { LoadByText<&ResourceManager::loadGroup>(args); }},
     {"loadGroupSync",
      Method<[](const std::string& name, bool counts) { RES.loadGroupSync(name, counts); }, true>},
     {"unloadRes", Method<[](const std::string& name) { RES.unloadRes(name); }>},
     {"dump", Method<[] { RES.loader.dump(); }>}}};

}  // namespace
