// The device's back key on a channel's build: the channel's own way out of the game, from every scene.
// Developers press it often: eleven times in each of two runs make the next one a run against the test
// server.
#pragma once

void ListenBackKey();  // later calls change nothing
