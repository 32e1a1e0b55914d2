// The road of requests to the game server and of their replies.
//
// A request has two outcomes: its reply callback runs, or, exactly once, the other one with the reason why
// none will come. Whoever disables a button or shows a cover while waiting undoes it in both. Screens and
// models ask through `AskServer`.
#pragma once
#include <deque>
#include <functional>
#include <initializer_list>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "native/netmsg.h"
#include "script/value.h"

enum class NoReply {
    Refused,       // the server said no
    Locked,        // a send lock was held: nothing was sent
    Waiting,       // the same request already waits: nothing was sent
    Reset,         // all waiting requests were forgotten
    Disconnected,  // the connection ended
    Unusable,      // the reply's callback failed: it may have lacked something
};

void WriteValue(TqrNetMsg& message, const script::Value& value);  // a number, text or boolean

class MessageDelegate {
  public:
    using Reply = std::function<void(const TqrNetMsg& message)>;
    using Failed = std::function<void(NoReply reason)>;
    using Values = std::vector<script::Value>;  // numbers, texts, booleans (sent as 1 and 0)

    static MessageDelegate& Instance();

    void SendMsg(const TqrNetMsg& message, bool wait = false, Reply reply = nullptr, Failed failed = nullptr);
    // Without waiting and without callback.
    template <class... T>
    void SendSimpleMsg(int tag, const T&... values) {
        SendMsg(Build(tag, {values...}));
    }
    void SendSimpleWaitingMsg(int tag, const Values& values, bool wait = true, Reply reply = nullptr,
                              Failed failed = nullptr) {
        SendMsg(Build(tag, values), wait, std::move(reply), std::move(failed));
    }

    void AddMsgHandle(int tag, Reply handler);  // for every message of the tag, after the reply's callback
    void AddDefaultHandler();
    void OnReceiveMsg(const TqrNetMsg& message);
    void UnWaitMsg(int tag);  // the server refused the request
    void Reset(NoReply reason = NoReply::Reset);
    std::string GetWaitingDesc() const;
    bool IsWaiting(int tag) const { return waiting_.contains(tag); }
    bool IsAsked(int tag) const { return requests_.contains(tag); }  // also while the player goes on

    void LockSendMsg(const std::string& key);
    void UnLockSendMsg(const std::string& key);

    // The two simple sends use another tag while it is mapped (the war tutorial's own battles).
    void setMsgTypeMapping(int tag, int mappedTag) { mapping_[tag] = mappedTag; }
    void removeMsgTypeMapping(int tag) { mapping_.erase(tag); }
    void clearMsgTypeMapping() { mapping_.clear(); }

    // The waiting overlay, filled in by the toolkit.
    std::function<void()> startWaiting, stopWaiting;

  private:
    struct Request {
        Reply reply;
        Failed failed;
    };
    TqrNetMsg Build(int tag, const Values& values) const;
    std::optional<Request> TakeAnswered(int tag);
    void Handle(const TqrNetMsg& message, const Request& request);
    void UpdateOverlay();

    std::set<int> waiting_;
    // Those that ask and have no answer yet, by tag. Whatever only tells something has no place here: a server may leave it
    // without an answer, and would keep those behind it from theirs.
    std::map<int, std::deque<Request>> requests_;
    int held_ = 0;  // replies and what followed them, until the end of this frame's messages
    std::map<int, Reply> handlers_;
    std::map<std::string, std::string> locks_;  // with the stack of who took them
    std::map<int, int> mapping_;
};

inline MessageDelegate& MsgDelegate = MessageDelegate::Instance();
