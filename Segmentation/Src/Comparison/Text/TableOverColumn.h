#pragma once

#include "Tables/TableDocumentModelObject.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// One reading has a table where another one has a column of text. Above 0: the boundaries of rows and columns agree
// with the text of the column. Below 0: they run through it.
int ScoreTableOverColumn(const CTableDocumentModelObject& table, const CTextColumnDocumentModelObject& column);

}
