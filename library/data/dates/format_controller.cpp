#include "library/data/dates/format_controller.h"

#include "library/data/dates/currency_format.h"
#include "library/data/dates/edit_masks.h"
#include "library/data/dates/smart_date.h"
#include "platform/base/library_texts.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

EditFormats MakeEditFormats(const TFormatSettings& date_formats) {
    EditFormats formats;
    formats.CurrencyDisplayFormat = GetCurrencyFormat();

    formats.DateItems = ParseDateTimeFormat(u"ddddd"_qs, date_formats);
    formats.TimeItems = ParseDateTimeFormat(u"tt"_qs, date_formats);
    formats.DateTimeItems = ParseDateTimeFormat(u"c"_qs, date_formats);

    formats.StandardDateMask = StandardMask(formats.DateItems);
    formats.StandardDateTimeMask = StandardMask(formats.DateTimeItems);
    formats.RegExprDateMask = RegExprMask(formats.DateItems, {}, SmartDateWords(false));
    formats.RegExprDateTimeMask = RegExprMask(formats.DateItems, formats.TimeItems, SmartDateWords(true));
    formats.MaskedDateFormat = MaskedFormat(formats.DateItems);
    formats.MaskedDateTimeFormat = MaskedFormat(formats.DateTimeItems);
    return formats;
}

}  // namespace

TqvFormatController::TqvFormatController() {
    Update();
    process_formats_ = FormatsChanged().Add([this] { Update(); });
    texts_ = LibraryTextsChanged().Add([this] { Update(); });
    settings_ = Desk::Get().SettingsChanged.Add([this](const TMessage& message) {
        if (message.Msg == WM_SETTINGCHANGE && message.WParam == SETTING_LOCALE)
            ReloadFormats();
        if (message.Msg == WM_TIMECHANGE)
            TimeChanged.Tell();
    });
}

void TqvFormatController::SetUseRuntimeFormats(bool value) {
    if (std::exchange(use_runtime_formats_, value) != value)
        Update();
}

void TqvFormatController::Update() {
    formats_ = MakeEditFormats(DateFormats());
    TFormatSettings typed = DateFormats();
    typed.DecimalSeparator = FormatSettings().DecimalSeparator;
    typed.ThousandSeparator = FormatSettings().ThousandSeparator;
    FormatChanging.Tell(std::exchange(typed_formats_, typed));
    FormatChanged.Tell();
}

TqvFormatController& GetFormatController() {
    static TqvFormatController controller;
    return controller;
}

}  // namespace kwv
