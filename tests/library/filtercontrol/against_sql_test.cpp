// Random filters are entered by keys and mouse alone, and have to select the records that SQLite selects.
#include "tests/library/filtercontrol/builder_test.h"
#include "tests/support/longer_runs.h"

#include <random>
#include <sqlite3.h>

namespace kwv {
namespace {

using Offered = TqvFilterControlOperator;

struct Column {
    QString Name;
    const TqvValueType& Type;
    QStringList Values;
};

const std::array<Column, 3> Columns = {{
    {u"Name"_s, TqvWideStringValueType, {u"Ann"_s, u"ann"_s, u"O'Neil"_s, u"a\"b"_s, u"中文"_s, u"中"_s, u"x;y"_s}},
    {u"Count"_s, TqvIntegerValueType, {u"-3"_s, u"0"_s, u"2"_s, u"10"_s, u"11"_s}},
    {u"Weight"_s, TqvFloatValueType, {u"-0.5"_s, u"0"_s, u"2.25"_s, u"9"_s, u"10.5"_s}},
}};
const QStringList Patterns = {u"A%"_s, u"%n"_s, u"%'%"_s, u"_nn"_s, u"中_"_s, u"%文"_s, u"a%b"_s, u"%"_s};

// By operator, from "equals" on.
constexpr const char* Templates[] = {"= %1",       "<> %1",          "< %1",        "<= %1",      "> %1",
                                     ">= %1",      "LIKE %1",        "NOT LIKE %1", "IS NULL",    "IS NOT NULL",
                                     "BETWEEN %1", "NOT BETWEEN %1", "IN (%1)",     "NOT IN (%1)"};

QString Literal(const Column& column, QString text) {
    return column.Type.IsTextType() ? u'\'' + text.replace(u'\'', u"''"_s) + u'\'' : text;
}

class AgainstSql : public BuilderTest, public ::testing::WithParamInterface<int> {
protected:
    AgainstSql() {
        sqlite3_open(":memory:", &database_);
        Query(u"PRAGMA case_sensitive_like=ON; CREATE TABLE t(id INTEGER, Name TEXT, Count INTEGER, Weight REAL)"_s);
        UseEmptyTable();
        for (const Column& column : Columns)
            table->AddItem(column.Name, column.Type);
        for (int record = 0; record < 60; ++record)
            AddRecord(record);
        table->Filter().SetOptions(TqvFilterCriteriaOption::IgnoreNull);
        builder->SetHeight(250);
        Relink();
    }
    ~AgainstSql() override { sqlite3_close(database_); }

    int Below(qsizetype limit) { return int(random_() % unsigned(limit)); }

    void AddRecord(int record) {
        std::vector<Variant> values;
        QStringList literals = {QString::number(record)};
        for (const Column& column : Columns) {
            const QString text = column.Values.value(Below(column.Values.size() + 1));
            values.push_back(text.isNull() ? Variant::Null() : Variant(text));
            literals += text.isNull() ? u"NULL"_s : Literal(column, text);
        }
        table->AddRecord(values);
        Query(u"INSERT INTO t VALUES(%1)"_s.arg(literals.join(u',')));
    }

    Records Query(const QString& sql) {
        Records found;
        const auto add = [](void* records, int, char** values, char**) {
            static_cast<Records*>(records)->push_back(std::atoi(values[0]));
            return 0;
        };
        EXPECT_EQ(sqlite3_exec(database_, sql.toUtf8().constData(), add, &found, nullptr), SQLITE_OK)
            << sql.toStdString();
        return found;
    }

    // --- Each of these enters a random piece of a filter, and answers its SQL.

    // Opens the focused part by key or by mouse, and chooses from its list in the same way.
    void Pick(const QString& caption) {
        if (Below(2) == 0) {
            Keys("Return");
            return Choose(caption);
        }
        Click(LineOf(builder->Rows(), builder->Focus()), builder->Focus().Part);
        ClickLine(caption);
    }
    void GoTo(int row) {
        while (LineOf(builder->Rows(), builder->Focus()) != row)
            Keys(LineOf(builder->Rows(), builder->Focus()) < row ? "Down" : "Up");
    }
    void GoRightTo(Part part) {
        if (builder->Focus().Part != part)
            Keys("Right");
    }

    QString EnterValues(const Column& column, Offered comparison) {
        const FilterOperand operand = OperandOf(comparison);
        const QStringList& pool = LikeOperators.Contains(comparison) ? Patterns : column.Values;
        const int count = operand == FilterOperand::List ? 1 + Below(3) : operand == FilterOperand::Pair ? 2 : 1;
        QStringList literals;
        GoRightTo(Part::Value);
        for (int index = 0; index < count; ++index) {
            if (index > 0)
                Keys(operand == FilterOperand::List ? "Right Return" : "Right");
            const QString& text = pool[Below(pool.size())];
            hand.Type(text);
            Keys("Return");
            literals += Literal(column, text);
        }
        return (operand == FilterOperand::Pair ? u"min(%1) AND max(%1)"_s : u"%1"_s).arg(literals.join(u','));
    }

    // The new row has the focus.
    QString EnterCondition() {
        const Column& column = Columns[std::size_t(Below(Columns.size()))];
        Offered comparison;
        do
            comparison = Offered(1 + Below(std::size(Templates)));
        while (LikeOperators.Contains(comparison) && !column.Type.IsTextType());
        Pick(column.Name);
        GoRightTo(Part::Operator);
        Pick(GetFilterControlOperatorCaption(comparison));

        QString test = QString::fromLatin1(Templates[int(comparison) - 1]);
        if (OperandOf(comparison) != FilterOperand::None)
            test = test.arg(EnterValues(column, comparison));
        return u"coalesce(%1 %2, 0)"_s.arg(column.Name, test);
    }

    // The group is in that row. All but the root come with their first condition.
    QString EnterGroup(int row, int level) {
        const auto joins = TqvFilterGroupOperator(Below(4));
        QStringList parts;
        if (level > 1)
            parts += EnterCondition();
        for (int more = Below(2) + (level == 1 ? 2 : 0); more > 0; --more) {
            GoTo(row);
            const int next_row = int(builder->Rows().size());
            if (level < 3 && Below(2) == 0) {
                AnswerMenu(u"Add &Group"_s);
                Click(row, Part::Button);
                parts += EnterGroup(next_row, level + 1);
            } else {
                Keys("Ins");
                parts += EnterCondition();
            }
        }
        GoTo(row);
        Pick(GroupOperatorCaption(joins));
        const bool is_or = joins == TqvFilterGroupOperator::Or || joins == TqvFilterGroupOperator::NotOr;
        return (IsNegated(joins) ? u"(NOT (%1))"_s : u"(%1)"_s).arg(parts.join(is_or ? u" OR "_s : u" AND "_s));
    }

private:
    std::mt19937 random_{WalkSeed(GetParam())};
    sqlite3* database_ = nullptr;
};

TEST_P(AgainstSql, SelectsTheSameRecordsAlsoFromAFile) {
    const int filters = NumberFromOutside("KWV_FILTERS", 4);
    for (int filter = 0; filter < filters; ++filter) {
        const QString sql = EnterGroup(0, 1);
        SCOPED_TRACE(sql.toStdString());
        const Records expected = Query(u"SELECT id FROM t WHERE "_s + sql + u" ORDER BY id"_s);
        TMemoryStream file(Saved());
        ASSERT_EQ(Applied(), expected) << Rows();

        builder->ClearAll();
        builder->ApplyFilter();
        const auto second = MakeOwned<TqvFilterControl>();
        second->SetLinkComponent(table.get());
        second->LoadFromStream(file);
        second->ApplyFilter();
        ASSERT_EQ(table->Data().FilteredRecords(), expected);
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, AgainstSql, ::testing::Range(1, 5));

}  // namespace
}  // namespace kwv
