#pragma once

class TqrNetMsg;

// A line that the server sends floats by.
void TellPushedLine(const TqrNetMsg& message);
