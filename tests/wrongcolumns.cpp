// The compiler must refuse each marked line, with this message. clang compares them (-verify).
#include "config/soldiers.h"
#include "devserver/server.h"
#include "message/smithy.h"
#include "record/army.h"
#include "rules/records/records.h"

int64_t Read(const record::hero& hero) {
    return hero.levl() +       // expected-error {{no member named 'levl' in 'record::hero'}}
           hero.teamId() +     // expected-error {{no member named 'teamId' in 'record::hero'}}
           hero.Int("level");  // expected-error {{call to deleted member function 'Int'}}
}

void Write(record::hero& hero) {
    hero.Set({.level = "3"});   // expected-error {{no matching member function for call to 'Set'}}
    hero.Set({.teamId = 3});    // expected-error {{no matching member function for call to 'Set'}}
    hero.Set("level", 3);       // expected-error {{call to deleted member function 'Set'}}
    AllRecords("hero");         // expected-error {{attempt to use a deleted function}}
}

request::Equip_Equip TakeOff() {
    return {.equip = 3};     // expected-error {{field designator 'equip' does not refer to any field}}
    return {.heroId = "3"};  // expected-error {{cannot initialize a member subobject}}
    return {.equipId = 3};  // expected-error@message/smithy.h:* {{call to consteval function 'MustBeNamed}}
}

const dev::OnRequest exchange{[](dev::Lord&, const request::Equip_RandChart&) {
    // expected-error@devserver/server.h:* {{the function must return the reply}}
    // expected-error@devserver/server.h:* {{no matching function for call to 'ForEachValue'}}
}};

int64_t Read(const config::soldiertype& type) {
    return type.itemId() +  // expected-error {{no member named 'itemId' in 'config::soldiertype'}}
           type.Int("race");  // expected-error {{call to deleted member function 'Int'}}
}
