// A message between client and game server: a tag, then values read back in the order they were written.
//
// On the connection a message is its length (4 bytes, little-endian), its tag (4 bytes) and its values: a
// kind byte ('i' integer of 8 bytes, 'd' double of 8 bytes, 's' length of 4 bytes and the text's bytes).
#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

// Thrown when reading past the end, or when bytes aren't a valid message.
struct NetMsgError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A request, reply or pushed message of data/messages/.
template <class T>
concept TypedMessage = requires { T::messageTag; };

class TqrNetMsg {
  public:
    static constexpr size_t maximumSize = 16 << 20;

    TqrNetMsg() = default;
    explicit TqrNetMsg(int tag) : tag_(tag) {}
    template <TypedMessage T>
    TqrNetMsg(const T& typed);  // native/typed.h

    void WriteType(int tag) { tag_ = tag; }
    TqrNetMsg& Write(int64_t value);
    TqrNetMsg& Write(int value) { return Write(static_cast<int64_t>(value)); }
    TqrNetMsg& Write(unsigned value) { return Write(static_cast<int64_t>(value)); }
    TqrNetMsg& Write(bool value) { return Write(static_cast<int64_t>(value)); }
    TqrNetMsg& Write(double value);  // whole numbers are sent as integers
    TqrNetMsg& Write(std::string_view value);
    TqrNetMsg& Write(const char* value) { return Write(std::string_view(value)); }
    TqrNetMsg& Write(const std::string& value) { return Write(std::string_view(value)); }
    // Appends the next `count` values of `other` unchanged.
    TqrNetMsg& AppendFrom(const TqrNetMsg& other, size_t count);

    int Tag() const { return tag_; }
    void Rewind() const { position_ = 0; }  // the next read begins with the first value again
    double ReadNumber() const;
    int64_t ReadLLong() const;
    int ReadInt() const { return static_cast<int>(ReadLLong()); }
    // The next number as a T made from int64_t or double, depending on how it was sent.
    template <class T>
    T ReadDatum() const {
        return IsNextInteger() ? T(ReadLLong()) : T(ReadNumber());
    }
    std::string ReadString() const;
    // The error text at the beginning of a reply, empty if the server accepted the request. Some replies
    // begin with a number instead: they contain only the requested data.
    std::string ReadRefusal() const { return IsNextText() ? ReadString() : std::string(); }
    bool IsNextText() const { return !AtEnd() && values_[position_] == 's'; }
    std::string_view ReadStringView() const;  // the result is valid while the message exists
    // The number of elements that follow, each at least one value long. Throws if the
    // message is too short for them.
    int ReadCount() const;
    bool AtEnd() const { return position_ >= values_.size(); }
    // Sets the largest whole number that reading accepts. A larger one is an error, so that calculations
    // with numbers from outside can't overflow.
    void SetLargestNumber(int64_t number) { largest_ = number; }

    std::string ToBytes() const;
    // Removes the first complete message from the front of received bytes. Returns false if more bytes are
    // needed; throws if they aren't a valid message.
    static bool ExtractFirst(std::string_view& bytes, TqrNetMsg& message);

  private:
    bool IsNextInteger() const { return !AtEnd() && values_[position_] == 'i'; }
    char Kind() const;
    template <class T>
    T ReadRaw() const;
    int64_t CheckLimit(int64_t number) const;

    int tag_ = 0;
    std::string values_;
    mutable size_t position_ = 0;
    int64_t largest_ = 0;  // 0: no limit
};
