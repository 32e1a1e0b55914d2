#include "app/controls/messagedelegate.h"

#include "app/controls/feedback.h"
#include "base/log.h"
#include "base/mismatch.h"
#include "native/network.h"
#include "rules/tables/config.h"

namespace {

std::string NameOfTag(int tag) {
    for (const script::Entry& entry : Config("messagetags").Entries())
        if (entry.value.Int() == tag) return entry.key.Text();
    return std::to_string(tag);
}

// For the log. Tells only the length of a text, because players' texts are private and players send this log to
// support.
std::string DescribeValues(const TqrNetMsg& message) {
    std::string line;
    for (int i = 1; !message.AtEnd(); ++i) {
        const std::string value = message.IsNextText()
                                      ? base::Format("(%d bytes)", message.ReadStringView().size())
                                      : base::NumberText(message.ReadNumber());
        line += base::Format("param_%d=%s", i, value);
    }
    message.Rewind();
    return line;
}

}  // namespace

MessageDelegate& MessageDelegate::Instance() {
    static auto* delegate = new MessageDelegate;
    return *delegate;
}

void WriteValue(TqrNetMsg& message, const script::Value& value) {
    switch (value.type()) {
        case script::Type::Boolean: message.Write(value.IsTrue()); break;
        case script::Type::Number: message.Write(value.Number()); break;
        case script::Type::Text: message.Write(value.RawText()); break;
        default:
            throw std::invalid_argument(
                base::Format("message %d can't carry a %s", message.Tag(), TypeName(value.type())));
    }
}

TqrNetMsg MessageDelegate::BuildMessage(int tag, const Values& values) {
    TqrNetMsg message(tag);
    for (const script::Value& value : values) WriteValue(message, value);
    return message;
}

void MessageDelegate::SendMsg(TqrNetMsg message, bool wait, Reply reply, Failed failed) {
    printInfo("SendSimpleMsg type=%d%s", message.Tag(), DescribeValues(message));
    auto refuse = [&](NoReply reason) {
        if (failed) failed(reason);
    };
    if (!locks_.empty()) {
        for (const auto& [key, stack] : locks_) printInfo("lock send msg tag %s stack %s", key, stack);
        return refuse(NoReply::Locked);
    }
    if (const auto mapped = mapping_.find(message.Tag()); mapped != mapping_.end())
        message.WriteType(mapped->second);
    const int tag = message.Tag();
    if (wait && NetWork::getInstance()->GetStatus() == NetWork::Status::Closed)
        return refuse(NoReply::Disconnected);  // there wouldn't be a reply
    if (wait) {
        if (waiting_.contains(tag)) {
            printInfo("msg %d is waiting!!!!", tag);
            return refuse(NoReply::Waiting);
        }
        printInfo("open waiting at msg %d", tag);
        if (startWaiting) startWaiting();
        waiting_.insert(tag);
    }
    if (wait || reply || failed) {
        auto& row = requests_[tag];
        row.push_back({std::move(reply), std::move(failed)});
        printInfo("msg %d wait callback amt %d", tag, row.size());
    }
    NetWork::getInstance()->SendMsg(message);
}

void MessageDelegate::AddMsgHandle(int tag, Reply handler) {
    handlers_[tag] = std::move(handler);
    NetWork::getInstance()->RegService(tag, [this](const TqrNetMsg& message) { OnReceiveMsg(message); });
}

void MessageDelegate::AddDefaultHandler() {
    NetWork::getInstance()->RegService(-1, [this](const TqrNetMsg& message) { OnReceiveMsg(message); });
}

void MessageDelegate::UpdateOverlay() {
    if (!waiting_.empty()) return printInfo("still wait msg %d", *waiting_.begin());
    printInfo("stop waiting");
    if (stopWaiting) stopWaiting();
}

std::optional<MessageDelegate::Request> MessageDelegate::PopRequest(int tag) {
    auto found = requests_.find(tag);
    if (found == requests_.end()) return {};
    Request answered = std::move(found->second.front());
    found->second.pop_front();
    if (found->second.empty()) {
        printInfo("msg %d wait callback complete", tag);
        requests_.erase(found);
    } else {
        printInfo("msg %d still wait callback amt %d", tag, found->second.size());
    }
    return answered;
}

// A reply is handled only when no more messages follow it (RunAfterMessages), because the records that the
// request has changed may arrive after it. Other messages for this class that follow the reply wait as well,
// so that they are handled in the order in which they were sent.
void MessageDelegate::OnReceiveMsg(const TqrNetMsg& message) {
    int tag = message.Tag();
    printInfo("receive msg %d", tag);
    std::optional<Request> request = PopRequest(tag);
    if (!request && held_ == 0) return HandleMessage(message, {});
    ++held_;
    NetWork::getInstance()->RunAfterMessages([this, message, request = request.value_or(Request())] {
        --held_;
        HandleMessage(message, request);
    });
}

void MessageDelegate::HandleMessage(const TqrNetMsg& message, const Request& request) {
    const int tag = message.Tag();
    waiting_.erase(tag);
    const auto handler = handlers_.find(tag);
    const Reply everyone = handler == handlers_.end() ? nullptr : handler->second;
    bool isUsed = true;
    const auto use = [&](const Reply& call) {
        const bool isDone = base::RunGuarded("reply", [&] {
            try {
                call(message);
            } catch (const NetMsgError& error) {  // adds the message's name, for the developers of a server
                throw base::Mismatch("%s: %s", NameOfTag(tag), error.what());
            }
        });
        isUsed = isUsed && isDone;
    };
    if (request.reply) {
        use(request.reply);
    } else if (!everyone) {  // no callback reads the refusal, so it is shown here
        if (std::string refusal = message.ReadRefusal(); !refusal.empty()) FloatMsg(refusal, false);
    }
    message.Rewind();
    UpdateOverlay();
    if (everyone) use(everyone);
    if (!isUsed && request.failed)  // lets the screen stop waiting for the reply
        base::RunGuarded("unusable reply", [&] { request.failed(NoReply::Unusable); });
}

void MessageDelegate::UnWaitMsg(int tag) {
    waiting_.erase(tag);
    if (const std::optional<Request> request = PopRequest(tag); request && request->failed)
        base::RunGuarded("refused request", [&] { request->failed(NoReply::Refused); });
    UpdateOverlay();
}

void MessageDelegate::Reset(NoReply reason) {
    waiting_.clear();
    const auto requests = std::exchange(requests_, {});
    if (stopWaiting) stopWaiting();
    for (const auto& [tag, row] : requests)
        for (const Request& request : row)
            if (request.failed) base::RunGuarded("forgotten request", [&] { request.failed(reason); });
}

std::string MessageDelegate::GetWaitingDesc() const {
    return waiting_.empty() ? std::string() : base::Format("still wait msg %d", *waiting_.begin());
}

void MessageDelegate::LockSendMsg(const std::string& key) {
    if (locks_.emplace(key, base::StackText()).second) printInfo("test msg locked");
}

void MessageDelegate::UnLockSendMsg(const std::string& key) {
    if (locks_.erase(key)) printInfo("test msg unlocked");
}
