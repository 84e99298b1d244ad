#pragma once

#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "Text/Paragraphs/SeparatorsBetweenLines.h"
#include "Text/Paragraphs/TextLayout.h"

namespace Velmora::Paragraphs {

// What all clusters of one text have in common. Everything is lent.
struct CClusterEnvironment {
    const Corvaine::IPageObjects& Page;
    const CSeparatorsBetweenLines& Separators;
    bool SkipSmallClusters = false;
};

struct CClusterParagraphs {
    // Those given, some replaced by trimmed copies. A copy may end higher, so they need not be ordered by GetBottom.
    CLineObjects Lines;
    CLineDocumentModelObject::CFragments RemovedFragments; // what was trimmed off
    CParagraphs Paragraphs; // each line is in one; in the order of the rules that made them
};

// Cuts a cluster, a range of lines that no paragraph leaves, into paragraphs as if it had this layout.
CClusterParagraphs BuildClusterParagraphs(
    CLineSpan lines, const CDropCaps& dropCaps, const CTextLayout& layout, const CClusterEnvironment& environment);

}
