#pragma once

class TqrNetMsg;

// Shows a line from the server as a floating text.
void FloatServerMessage(const TqrNetMsg& message);
