#pragma once

class TqrNetMsg;

// A line that the server sends floats by; that of a won raid with what the teams have just brought home.
void TellPushedLine(const TqrNetMsg& message);
