// The sample with a clock that stands still, for tests of what keys, presses and drags do to its rows.
#pragma once

#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "platform/base/clock.h"
#include "platform/windows/dialogs.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {

class TableInputTest : public SampleGrid {
protected:
    TableInputTest() {
        Clock::Hold(Clock::Now());
        view->OptionsBehavior().SetImmediateEditor(false);
        SystemDialogs().ShowMessage = [this](const MessageDialog& asked) {
            log.push_back((asked.Caption + u": "_s + asked.Text).toStdString());
            return answer;
        };
    }
    ~TableInputTest() override {
        SystemDialogs() = dialogs_;
        Clock::Release();
    }

    static int MiddleOf(int row) { return 48 + 20 * row + 10; }
    void ClickRow(int row, ShiftState keys = {}, int x = 50) { Click(x, MiddleOf(row), keys); }
    void PressAt(int x, int y) {
        hand.Move(Site(), x, y);
        hand.Press();
    }
    void Keys(std::initializer_list<const char*> keys) {
        for (const char* const key : keys)
            hand.Key(QString::fromLatin1(key));
    }
    void Wait(int milliseconds) {
        Clock::Advance(milliseconds);
        Settle();
    }

    // "2-5 8"
    std::string SelectedRows() const {
        QStringList texts;
        for (const IndexRange rows : Data().SelectedRows())
            texts << (rows.Count() == 1 ? QString::number(rows.First) : u"%1-%2"_s.arg(rows.First).arg(rows.End - 1));
        return texts.join(u' ').toStdString();
    }
    // By the colour at the right end of the cell, where no text is.
    bool IsHighlighted(int row, int column) const {
        return ColorAt(100 * column + (column == 2 ? 5 : 90), MiddleOf(row)) == ColorToRGB(clHighlight);
    }
    // With '|' for a tab and '/' for CR LF.
    std::string Copied() {
        hand.Key(u"Ctrl+C"_s);
        return ClipboardText().replace(u'\t', u'|').replace(u"\r\n"_s, u"/"_s).toStdString();
    }

    DialogButton answer = DialogButton::Ok;

private:
    const Dialogs dialogs_ = SystemDialogs();
};

}  // namespace kwv
