#include "native/netmsg.h"

#include "base/format.h"

// Numbers are sent in this machine's byte order: all machines that run the game are little-endian.
static_assert(std::endian::native == std::endian::little);

namespace {

template <class T>
void Append(std::string& bytes, T value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

template <class T>
T At(std::string_view bytes, size_t position) {
    T value;
    std::memcpy(&value, bytes.data() + position, sizeof value);
    return value;
}

int CountValues(std::string_view values) {
    int count = 0;
    for (size_t at = 0; at < values.size(); ++count)
        at += 1 + (values[at] == 's' ? 4 + At<uint32_t>(values, at + 1) : 8);
    return count;
}

}  // namespace

TqrNetMsg& TqrNetMsg::Write(int64_t value) {
    values_ += 'i';
    Append(values_, value);
    return *this;
}

TqrNetMsg& TqrNetMsg::Write(double value) {
    if (value == std::floor(value) && std::abs(value) < 9e15) return Write(static_cast<int64_t>(value));
    values_ += 'd';
    Append(values_, value);
    return *this;
}

TqrNetMsg& TqrNetMsg::Write(std::string_view value) {
    values_ += 's';
    Append(values_, static_cast<uint32_t>(value.size()));
    values_ += value;
    return *this;
}

char TqrNetMsg::Kind() const {
    if (AtEnd())
        throw NetMsgError(
            base::Format("message %d ends before its value %d", tag_, CountValues(values_) + 1));
    return values_[position_++];
}

template <class T>
T TqrNetMsg::ReadRaw() const {
    T value = At<T>(values_, position_);
    position_ += sizeof value;
    return value;
}

TqrNetMsg& TqrNetMsg::AppendFrom(const TqrNetMsg& other, size_t count) {
    const size_t start = other.position_;
    while (count-- > 0)
        if (other.Kind() == 's') {
            const size_t length = other.ReadRaw<uint32_t>();
            other.position_ += length;
        } else {
            other.position_ += sizeof(int64_t);
        }
    values_.append(other.values_, start, other.position_ - start);
    return *this;
}

double TqrNetMsg::ReadNumber() const {
    size_t start = position_;
    switch (Kind()) {
        case 'i': return static_cast<double>(ReadRaw<int64_t>());
        case 'd': return ReadRaw<double>();
        default: position_ = start; return std::strtod(ReadString().c_str(), nullptr);
    }
}

int64_t TqrNetMsg::CheckLimit(int64_t number) const {
    if (largest_ && (number > largest_ || number < -largest_))
        throw NetMsgError(base::Format("message %d contains a number that is too large: %d", tag_, number));
    return number;
}

int64_t TqrNetMsg::ReadLLong() const {
    if (!AtEnd() && values_[position_] == 'i') {
        ++position_;
        return CheckLimit(ReadRaw<int64_t>());
    }
    double number = ReadNumber();
    return std::abs(number) < 9.2e18 ? CheckLimit(static_cast<int64_t>(number)) : 0;
}

std::string_view TqrNetMsg::ReadStringView() const {
    if (!AtEnd() && values_[position_] != 's')
        throw NetMsgError(base::Format("message %d contains a number instead of a text", tag_));
    Kind();
    auto length = ReadRaw<uint32_t>();
    std::string_view text(values_.data() + position_, length);
    position_ += length;
    return text;
}

std::string TqrNetMsg::ReadString() const {
    if (AtEnd() || values_[position_] == 's') return std::string(ReadStringView());
    return base::NumberText(ReadNumber());
}

int TqrNetMsg::ReadCount() const {
    int64_t count = ReadLLong();
    // The shortest value, an empty text, takes five bytes.
    if (count < 0 || count > static_cast<int64_t>((values_.size() - position_) / 5))
        throw NetMsgError(base::Format("message %d ends before the last of its %d values", tag_, count));
    return static_cast<int>(count);
}

std::string TqrNetMsg::ToBytes() const {
    std::string frame;
    frame.reserve(values_.size() + 8);
    Append(frame, static_cast<uint32_t>(values_.size() + 4));
    Append(frame, static_cast<int32_t>(tag_));
    return frame += values_;
}

bool TqrNetMsg::ExtractFirst(std::string_view& bytes, TqrNetMsg& message) {
    if (bytes.size() < 4) return false;
    auto length = At<uint32_t>(bytes, 0);
    if (length < 4 || length > maximumSize)
        throw NetMsgError(base::Format("a message has the invalid length %d", length));
    if (bytes.size() < 4 + size_t{length}) return false;
    message.tag_ = At<int32_t>(bytes, 4);
    message.values_ = bytes.substr(8, length - 4);
    message.position_ = 0;
    bytes.remove_prefix(4 + size_t{length});
    // The values are checked once here, so that later reads only need to check for the end.
    const std::string& values = message.values_;
    for (size_t i = 0; i < values.size();) {
        size_t left = values.size() - i - 1, size = 8;
        char kind = values[i++];
        if (kind == 's') size = left < 4 ? 4 : size_t{4} + At<uint32_t>(values, i);
        if ((kind != 'i' && kind != 'd' && kind != 's') || size > left)
            throw NetMsgError(
                base::Format("message %d contains a broken value at byte %d", message.tag_, i - 1));
        i += size;
    }
    return true;
}
