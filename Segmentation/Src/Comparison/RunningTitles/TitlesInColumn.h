#pragma once

#include "Text/RunningTitleDocumentModelObject.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// Whether a column of text bears out the headers, or the footers, that somebody else found on the page. Above 0: what
// it has in their place stands apart from its other text. Below 0: their lines look like its own.
int ScoreTitlesInColumn(const CRunningTitles& titles, const CTextColumnDocumentModelObject& column);

}
