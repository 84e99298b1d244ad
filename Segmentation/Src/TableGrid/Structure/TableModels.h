#pragma once

#include "Platform/Vantle/EnumSet.h"

namespace Velmora {

// The kinds of tables. For each there is a generator that looks for rows and columns in its own way.
enum TTableModel {
    TM_General,
    TM_ExplicitSeparators,     // all boundaries are drawn
    TM_SingleLine,             // every line of text is a row
    TM_DigitBody,              // figures below a head
    TM_FilledLines,            // rows that are filled from side to side
    TM_KeyValue,               // names on the left, values on the right
    TM_Dashed,                 // rows are parted by dashes
    TM_VendrixHeader,          // a head of outstanding lines, above or at the left
    TM_VendrixTopAndLeftHeader // both
};
using CTableModels = Vtl::CEnumSet<TTableModel>;
inline constexpr CTableModels AllTableModels{TM_General, TM_ExplicitSeparators, TM_SingleLine, TM_DigitBody,
    TM_FilledLines, TM_KeyValue, TM_Dashed, TM_VendrixHeader, TM_VendrixTopAndLeftHeader};
// Each line of text in the body is a row of its own: such rows are joined only for a strong reason.
inline constexpr CTableModels LineByLineTableModels{TM_SingleLine, TM_DigitBody};

// How the head of a table was found.
enum TTableHeaderModel {
    THM_Unmodeled = -1,
    THM_Empty, // there is none
    THM_Explicit,
    THM_Dendritic,              // cells above that branch into cells below
    THM_WithRowOfColumnNumbers, // its first row numbers the columns
    THM_WithFullWidthUpperCell,
    THM_Vendrix
};
using CTableHeaderModels = Vtl::CEnumSet<TTableHeaderModel>;
inline constexpr CTableHeaderModels AllTableHeaderModels{
    THM_Empty, THM_Explicit, THM_Dendritic, THM_WithRowOfColumnNumbers, THM_WithFullWidthUpperCell, THM_Vendrix};

// Names of features are made with these. An unknown value is an internal error.
const char* GetTableModelName(TTableModel model);
const char* GetTableHeaderModelName(TTableHeaderModel model);

}
