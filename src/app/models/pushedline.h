#pragma once

class TqrNetMsg;

// Shows a line from the server as a floating text.
void TellPushedLine(const TqrNetMsg& message);
