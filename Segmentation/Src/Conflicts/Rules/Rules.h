#pragma once

#include "Charts/ChartDocumentModelObject.h"
#include "Conflicts/Rules/ConflictContext.h"
#include "Pictures/HandwrittenMarkDocumentModelObject.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Tables/IndependentCellsAgglomerate.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/Lists/TableOfContentsDocumentModelObject.h"

// One rule for each pair of types in which neither wins by its type alone. True: the first object stays, and the second
// one goes. The objects may also be asked about when they were found by different analyses, so nothing is known of how
// they lie to each other.

namespace Velmora {

// TableOfContentsRules.cpp
bool ResolveTableVsTableOfContents(
    const CConflictContext&, const CTableDocumentModelObject&, const CTableOfContentsDocumentModelObject&);
bool ResolveTableOfContentsVsPicture(
    const CConflictContext&, const CTableOfContentsDocumentModelObject&, const CPictureDocumentModelObject&);
bool ResolveTableOfContentsVsScreenshot(
    const CConflictContext&, const CTableOfContentsDocumentModelObject&, const CScreenshotDocumentModelObject&);
bool ResolveTableOfContentsVsChart(
    const CConflictContext&, const CTableOfContentsDocumentModelObject&, const CChartDocumentModelObject&);

// PictureRules.cpp
bool ResolveTableVsPicture(
    const CConflictContext&, const CTableDocumentModelObject&, const CPictureDocumentModelObject&);
bool ResolvePictureVsScreenshot(
    const CConflictContext&, const CPictureDocumentModelObject&, const CScreenshotDocumentModelObject&);
bool ResolvePictureVsChart(
    const CConflictContext&, const CPictureDocumentModelObject&, const CChartDocumentModelObject&);
// Whether a picture that overlaps a table only lies against its upper or lower rule: then both stay.
bool CanTableAndPictureCoexist(
    const CConflictContext&, const CTableDocumentModelObject&, const CPictureDocumentModelObject&);

// ScreenshotRules.cpp
bool ResolveTableVsScreenshot(
    const CConflictContext&, const CTableDocumentModelObject&, const CScreenshotDocumentModelObject&);
bool ResolveScreenshotVsChart(
    const CConflictContext&, const CScreenshotDocumentModelObject&, const CChartDocumentModelObject&);

// TableVsChartRule.cpp
bool ResolveTableVsChart(const CConflictContext&, const CTableDocumentModelObject&, const CChartDocumentModelObject&);

// RulesBySize.cpp
bool ResolveTableVsCellsAgglomerate(
    const CConflictContext&, const CTableDocumentModelObject&, const CIndependentCellsAgglomerate&);
bool ResolvePictureVsCellsAgglomerate(
    const CConflictContext&, const CPictureDocumentModelObject&, const CIndependentCellsAgglomerate&);
bool ResolveScreenshotVsCellsAgglomerate(
    const CConflictContext&, const CScreenshotDocumentModelObject&, const CIndependentCellsAgglomerate&);
bool ResolveChartVsCellsAgglomerate(
    const CConflictContext&, const CChartDocumentModelObject&, const CIndependentCellsAgglomerate&);
bool ResolvePictureVsHandwrittenMark(
    const CConflictContext&, const CPictureDocumentModelObject&, const CHandwrittenMarkDocumentModelObject&);

}
