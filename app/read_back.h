// Which questions the Read button asks for each tab, and how an answer becomes a line of the information panel.
#pragma once

#include "app/globals.h"

#include <span>

namespace kwv {

enum class SignalTab { Dc, Ac, Pulse, Burst };  // the order of the tabs

struct ReadBackLine {
    QStringView Query;    // "%" stands for the channel digit
    QStringView Chinese;  // label in front of the value
    QStringView English;
    QStringView Unit;
    bool IsNumber = true;  // read and written back as a number, else shown as received
};

std::span<const ReadBackLine> ReadBackLines(SignalTab tab);
QString QueryOf(const ReadBackLine& line, int channel);
QString MemoLine(const ReadBackLine& line, const QString& reply);

}  // namespace kwv
