// What stands on the panel's controls, in both languages.
#pragma once

#include <QStringList>

namespace kwv {

// The text of the control with this name, in the chosen language; empty for a control without one.
QString PanelText(QStringView control);
QString PanelHint(QStringView control);  // Chinese in both languages

// The items of the lists that have words in them.
QStringList WaveformItems();
QStringList ArbitraryWaveformItems();  // in Chinese with a description in parentheses
QStringList TriggerSourceItems();

}  // namespace kwv
