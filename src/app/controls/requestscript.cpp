// Gives scripts in the data access to notifications, events and requests.
#include "app/controls/eventhandler.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/scriptreply.h"
#include "base/log.h"
#include "rules/records/record.h"
#include "rules/tables/config.h"

namespace {

using engine::Node;
using script::Args;
using script::Calling;
using script::Field;
using script::Function;
using script::Method;
using script::Object;
using script::Results;
using script::Table;
using script::Value;

// ---- notifications and events

Value ChangeForScript(const Change& change) {
    if (change.records.empty() && !change.value.IsNil()) return change.value;
    Table records = Table::New();
    for (const auto& [id, record] : change.records) records.Set(id, record ? Value(record) : Value(1));
    return records;
}

// For PLAYERDATA_CHANGE, the first parameter is a table of the changes by their keys.
Results ParametersOf(const Notification& notification) {
    if (!notification.changes) return Results(notification.m_Params);
    Table changes = Table::New();
    for (const auto& [key, change] : *notification.changes) changes.Set(key, ChangeForScript(change));
    return changes;
}
Notification NotificationOf(Args args) {
    Notification notification{static_cast<int>(args[0].Int()), ListOf(args.From(1)), nullptr};
    if (notification.m_nType != NOTIFY_TAG::PLAYERDATA_CHANGE) return notification;
    auto changes = std::make_shared<ChangeSet>();
    for (const script::Entry& change : args[1].AsTable().Entries())
        (*changes)[change.key.Text()].value = change.value;
    notification.changes = changes;
    return notification;
}

// The listeners that scripts have added. A script removes one by passing its function again.
template <class Id>
class ScriptListeners {
  public:
    void Add(const Value& place, const Function& function, Id id) { kept_.push_back({place, function, id}); }
    std::vector<Id> Remove(const Value& place, const Function& function, size_t most = SIZE_MAX) {
        std::vector<Id> ids;
        std::erase_if(kept_, [&](const Listener& listener) {
            if (ids.size() == most || !(listener.place == place && listener.function == function))
                return false;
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

const ScriptModule notificationTags{"common.NOTIFY_TAG",
                                    {{"PLAYERDATA_CHANGE", Field<int{NOTIFY_TAG::PLAYERDATA_CHANGE}>},
                                     {"BINDING_SUCCESS", Field<int{NOTIFY_TAG::BINDING_SUCCESS}>},
                                     {"COMBAT_START", Field<int{NOTIFY_TAG::COMBAT_START}>},
                                     {"COMBAT_END", Field<int{NOTIFY_TAG::COMBAT_END}>},
                                     {"COMBAT_REAL_START", Field<int{NOTIFY_TAG::COMBAT_REAL_START}>}}};
const ScriptModule notificationsModule{
    "common.NotifyDispatch",
    {{"AddNotification",
      [](Object&, Args args) {
          if (args[0].IsNil()) printError("add nil notification");
          NotifyDispatch.AddNotification(NotificationOf(args));
      }},
     {"DispatchNotification",
      [](Object&, Args args) { NotifyDispatch.DispatchNotification(NotificationOf(args)); }},
     // The listener is called with the further arguments of this function. It gets the notification's own
     // parameters from curNotifyParam.
     {"AddNotifyListener",
      [](Object&, Args args) {
          const Function function = args.GetFunctionOrThrow(1);
          const auto heard = [function, bound = ListOf(args.From(2))](const Notification&) {
              function.Call(Args(bound.data(), bound.size()));
          };
          NotifyListeners().Add(args[0], function,
                                NotifyDispatch.AddNotifyListener(static_cast<int>(args[0].Int()), heard));
      }},
     {"RemoveNotifyListener", Method<[](int type, const Function& function) {
          const auto ids = NotifyListeners().Remove(type, function, 1);
          for (const auto id : ids) NotifyDispatch.RemoveNotifyListener(type, id);
          return !ids.empty();
      }>},
     {"curNotifyParam", Method<[] { return ParametersOf(NotifyDispatch.LastDelivered()); }>},
     {"StartDebug", Method<&NotificationBus::StartDebug>}}};

const ScriptModule eventsModule{
    "common.EventHandler",
    {{"RegisterListener", Calling<Method<[](const std::string& event, const Function& function) {
                                      const auto key = EventHandler.RegisterListener(
                                          event, [function](Args args) { function.Call(args); });
                                      EventListeners().Add(event, function, key);
                                      return key;
                                  }>,
                                  1>},
     {"UnRegisterListener",
      Method<[](const std::string& event, int key) { EventHandler.UnRegisterListener(event, key); }>},
     {"UnRegisterListenerByHandler", Method<[](const std::string& event, const Function& function) {
          for (const auto key : EventListeners().Remove(event, function))
              EventHandler.UnRegisterListener(event, key);
      }>},
     {"Execute", [](Object&, Args args) { EventHandler.Execute(args[0].Text(), args.From(1)); }}}};

// Calls a script's function when records change. If the owner isn't a node but, for example, a model, this
// lasts as long as the program runs.
void ListenFromScript(const Value& owner, const Value& keys, const Function& listener) {
    const ListenKeys tags = keys.type() == script::Type::Text ? ListenKeys{keys.RawText()}
                                                              : script::Convert<ListenKeys>::From(keys);
    const auto heard = [listener](const std::string& key, const Change& change) {
        key.empty() ? listener(1) : listener(key, ChangeForScript(change));
    };
    const auto node = owner.As<Node>();
    node ? ListenPlayerDataChange(*node, tags, heard) : ListenPlayerDataChange(tags, heard);
}

const ScriptModule changesModule{
    "component.viewUtil",
    {{"ListenPlayerDataChange", Calling<Method<&ListenFromScript>, 2>},
     {"DispatchPlayerDataChange", Method<&DispatchPlayerDataChange>},
     {"DispatchPlayerDataChangeImmediately", Method<&DispatchPlayerDataChangeImmediately>},
     {"RemovePlayerDataChange", Method<&RemovePlayerDataChange>}}};

// ---- requests

// A message that a script writes, or a reply that it reads value by value.
class ScriptMessage final : public Object {
  public:
    explicit ScriptMessage(const TqrNetMsg& message = {}) : message(message) {}
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{{"WriteType", Method<&ScriptMessage::WriteType>},
                                             {"Write", Method<&ScriptMessage::Write>},
                                             {"ReadType", Method<&ScriptMessage::ReadType>},
                                             {"ReadNumber", Method<&ScriptMessage::ReadNumber>},
                                             {"ReadLLong", Method<&ScriptMessage::ReadNumber>},
                                             {"ReadString", Method<&ScriptMessage::ReadString>}};
        return &methods;
    }
    std::string ScriptName() const override { return "message"; }
    TqrNetMsg message;

  private:
    void WriteType(int tag) { message.WriteType(tag); }
    void Write(const Value& value) { WriteValue(message, value); }
    int ReadType() {
        message.Rewind();
        return message.Tag();
    }
    double ReadNumber() { return message.ReadNumber(); }
    std::string ReadString() { return message.ReadString(); }
};

const ScriptModule messagesModule{
    "TqrNetMsg", {{"new", Method<[] { return script::ObjectPtr(std::make_shared<ScriptMessage>()); }>}}};

}  // namespace

MessageDelegate::Reply MakeScriptReply(const Function& function) {
    if (!function) return nullptr;
    return [function](const TqrNetMsg& message) {
        function(script::ObjectPtr(std::make_shared<ScriptMessage>(message)));
    };
}

namespace {

const ScriptModule tagsModule{"message", {{"MSG_TAG", Field<[] { return Config("messagetags"); }>}}};
const ScriptModule requestsModule{
    "message.MsgDelegate",
    {{"SendMsg", Method<[](const ScriptMessage& request, bool wait, const Function& reply) {
          MsgDelegate.SendMsg(request.message, wait, MakeScriptReply(reply));
      }>},
     {"SendSimpleMsg",
      [](Object&, Args args) {
          MsgDelegate.SendSimpleWaitingMsg(static_cast<int>(args[0].Int()), ListOf(args.From(1)), false);
      }},
     {"SendSimpleWaitingMsg",
      Method<[](int tag, const std::vector<Value>& values, bool wait, const Function& reply) {
          MsgDelegate.SendSimpleWaitingMsg(tag, values, wait, MakeScriptReply(reply));
      }>},
     {"AddMsgHandle", Method<[](int tag, const Function& handler) {
          MsgDelegate.AddMsgHandle(tag, MakeScriptReply(handler));
      }>},
     {"UnWaitMsg", Method<&MessageDelegate::UnWaitMsg>},
     {"Reset", Method<[] { MsgDelegate.Reset(); }>},
     {"GetWaitingDesc", Method<[]() -> Value {
          const std::string waiting = MsgDelegate.GetWaitingDesc();
          return waiting.empty() ? Value() : Value(waiting);
      }>},
     {"LockSendMsg", Method<&MessageDelegate::LockSendMsg>},
     {"UnLockSendMsg", Method<&MessageDelegate::UnLockSendMsg>},
     {"setMsgTypeMapping", Method<&MessageDelegate::setMsgTypeMapping>},
     {"removeMsgTypeMapping", Method<&MessageDelegate::removeMsgTypeMapping>},
     {"clearMsgTypeMapping", Method<&MessageDelegate::clearMsgTypeMapping>}}};

}  // namespace
