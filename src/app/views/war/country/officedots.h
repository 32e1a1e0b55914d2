// What the country's posts tell the player in the country's panel.
#pragma once

bool IsDotKing();     // there is no king, and the player could become it
bool IsDotServant();  // a post is free, and the player has none
