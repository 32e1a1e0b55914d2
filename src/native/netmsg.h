// A message between client and game server: a tag, then values read back in the order they were written.
//
// On the connection a message is its length (4 bytes, little end first), its tag (4 bytes) and its values: a kind byte
// ('i' whole number of 8 bytes, 'd' real number of 8 bytes, 's' length of 4 bytes and the text's bytes).
#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

// Reading past the end, or bytes that are no message.
struct NetMsgError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class TqrNetMsg {
  public:
    static constexpr size_t maximumSize = 16 << 20;

    TqrNetMsg() = default;
    explicit TqrNetMsg(int tag) : tag_(tag) {}

    void WriteType(int tag) { tag_ = tag; }
    TqrNetMsg& Write(int64_t value);
    TqrNetMsg& Write(int value) { return Write(static_cast<int64_t>(value)); }
    TqrNetMsg& Write(unsigned value) { return Write(static_cast<int64_t>(value)); }
    TqrNetMsg& Write(bool value) { return Write(static_cast<int64_t>(value)); }
    TqrNetMsg& Write(double value);  // whole values are sent as whole numbers
    TqrNetMsg& Write(std::string_view value);
    TqrNetMsg& Write(const char* value) { return Write(std::string_view(value)); }
    TqrNetMsg& Write(const std::string& value) { return Write(std::string_view(value)); }
    TqrNetMsg& PassOn(const TqrNetMsg& other, size_t count);  // its next values, as they came

    int ReadType() const { return position_ = 0, tag_; }  // and back to the first value
    double ReadNumber() const;
    int64_t ReadLLong() const;
    int64_t ReadOptional() const { return AtEnd() ? 0 : ReadLLong(); }  // 0 where the message ends before
    int ReadInt() const { return static_cast<int>(ReadLLong()); }
    // The next number as a type made from int64_t or double, whichever came.
    template <class T>
    T ReadDatum() const {
        return IsWhole() ? T(ReadLLong()) : T(ReadNumber());
    }
    std::string ReadString() const;
    // The text with which a reply begins, empty when the server agreed. Some replies begin with a number
    // instead: they bring nothing but what was asked for.
    std::string ReadRefusal() const {
        return !AtEnd() && values_[position_] == 's' ? ReadString() : std::string();
    }
    std::string_view ReadView() const;  // lives as long as the message
    // A count of things that follow, each at least one value long; a count that can't be true is an error.
    int ReadCount() const;
    bool AtEnd() const { return position_ >= values_.size(); }
    // From now on a whole number beyond it is an error: whoever calculates with a stranger's numbers is safe from an overflow.
    void SetLargest(int64_t number) { largest_ = number; }

    std::string Frame() const;
    // Takes the first whole message off the front of received bytes. False when more bytes are needed; throws when they
    // are no message.
    static bool Take(std::string_view& bytes, TqrNetMsg& message);

  private:
    bool IsWhole() const { return !AtEnd() && values_[position_] == 'i'; }
    char Kind() const;
    template <class T>
    T Raw() const;
    int64_t Checked(int64_t number) const;

    int tag_ = 0;
    std::string values_;
    mutable size_t position_ = 0;
    int64_t largest_ = 0;  // 0: any
};
