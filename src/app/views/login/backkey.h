// In builds for a channel (an app store), the device's back key opens the channel's exit dialog in every
// scene. For developers: pressing it eleven times in each of two runs makes the next run use the test server.
#pragma once

void ListenBackKey();  // further calls have no effect
