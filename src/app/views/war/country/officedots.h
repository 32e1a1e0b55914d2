// Red dots for the country's posts in the country's panel.
#pragma once

bool IsDotKing();  // there is no king, and the player has enough teams to become king
bool IsDotServant();  // a post is vacant, and the player has none
