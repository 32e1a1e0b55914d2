// Sends requests to the game server and delivers their replies.
//
// A request ends in one of two ways: its `reply` callback is called, or `failed` is called exactly once with
// the reason. Code that disables a button or shows a cover while waiting must undo that in both. Screens and
// models use `AskServer`.
#pragma once
#include <deque>
#include <functional>
#include <initializer_list>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/kept.h"
#include "native/typed.h"
#include "script/value.h"

enum class NoReply {
    Refused,       // the server has refused the request
    Locked,        // a send lock was held: nothing was sent
    Waiting,       // the same request already waits: nothing was sent
    Reset,         // all waiting requests were dropped
    Disconnected,  // the connection ended
    Unusable,      // the reply's callback has failed, maybe because the reply lacked something
};

void WriteValue(TqrNetMsg& message, const script::Value& value);  // a number, text or boolean

class MessageDelegate {
  public:
    using Reply = Kept<void(const TqrNetMsg& message)>;
    using Failed = Kept<void(NoReply reason)>;
    using Values = std::vector<script::Value>;  // numbers, texts, booleans (sent as 1 and 0)

    static MessageDelegate& Instance();
    static TqrNetMsg BuildMessage(int tag, const Values& values);

    // With `wait`, locks the player's input until the reply arrives.
    void SendMsg(TqrNetMsg message, bool wait = false, Reply reply = nullptr, Failed failed = nullptr);
    void SendSimpleWaitingMsg(int tag, const Values& values, bool wait = true, Reply reply = nullptr,
                              Failed failed = nullptr) {
        SendMsg(BuildMessage(tag, values), wait, std::move(reply), std::move(failed));
    }

    void AddMsgHandle(int tag, Reply handler);  // gets each message of the tag, after the reply's callback
    // The same for a message of data/messages/: AddMsgHandle([](const push::War_SeeScreen& screen) { ... });
    template <class F>
    void AddMsgHandle(F handler) {
        using Push = PushOf<decltype(&F::operator())>::Type;
        AddMsgHandle(Push::messageTag, [handler = std::move(handler)](const TqrNetMsg& message) {
            handler(Push::Read(message));
        });
    }
    void AddDefaultHandler();
    void OnReceiveMsg(const TqrNetMsg& message);
    void UnWaitMsg(int tag);  // call when the server has refused the request
    void Reset(NoReply reason = NoReply::Reset);
    std::string GetWaitingDesc() const;
    bool IsWaiting(int tag) const { return waiting_.contains(tag); }
    bool HasPendingRequest(int tag) const {
        return requests_.contains(tag);
    }  // also true if the player doesn't wait for the reply

    void LockSendMsg(const std::string& key);
    void UnLockSendMsg(const std::string& key);

    // While a tag is mapped, requests are sent with the other tag (for the war tutorial's own battles).
    void setMsgTypeMapping(int tag, int mappedTag) { mapping_[tag] = mappedTag; }
    void removeMsgTypeMapping(int tag) { mapping_.erase(tag); }
    void clearMsgTypeMapping() { mapping_.clear(); }

    // Show and hide the waiting overlay; set by InstallWaiting.
    std::function<void()> startWaiting, stopWaiting;

  private:
    struct Request {
        Reply reply;
        Failed failed;
    };
    template <class Method>
    struct PushOf;
    template <class F, TypedPush Push>
    struct PushOf<void (F::*)(const Push&) const> {
        using Type = Push;
    };
    std::optional<Request> PopRequest(int tag);
    void HandleMessage(const TqrNetMsg& message, const Request& request);
    void UpdateOverlay();

    std::set<int> waiting_;
    // Requests without a reply so far, by tag. Messages that expect no reply aren't listed: a server may
    // leave them unanswered, and the next reply would go to the wrong request.
    std::map<int, std::deque<Request>> requests_;
    int held_ = 0;  // number of messages that OnReceiveMsg holds until no more follow
    std::map<int, Reply> handlers_;
    std::map<std::string, std::string> locks_;  // by key, with the call stack of the code that holds the lock
    std::map<int, int> mapping_;
};

inline MessageDelegate& MsgDelegate = MessageDelegate::Instance();
