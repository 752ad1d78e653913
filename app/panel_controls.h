// The controls that the panel's windows are made of. Each is named, and gets the texts that go with its name.
#pragma once

#include "app/key_filter.h"
#include "controls/hottrack/hot_track_button.h"

#include <QComboBox>
#include <QLabel>
#include <QRadioButton>

namespace kwv {

QLabel* NewLabel(QStringView name);
QLineEdit* NewNumberEdit(QStringView name, TypedCharacters characters);
QComboBox* NewList(QStringView name, const QStringList& items);
QRadioButton* NewChannelButton(QStringView name, int channel);  // the first channel is checked
TWqButton* NewButton(QStringView name);

QWidget* InOneRow(const std::vector<QWidget*>& controls);

// Makes the list that drops down as wide as its longest item.
void WidenList(QComboBox& box);

}  // namespace kwv
