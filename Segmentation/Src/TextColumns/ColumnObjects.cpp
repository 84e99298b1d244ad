/*
 * Looks up the quality of an object known only by its base: the type tag selects the class, and a
 * checked cast leads to that class's own rating.
 */
#include "TextColumns/ColumnObjects.h"

#include "Charts/ChartDocumentModelObject.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Tables/IndependentCellsAgglomerate.h"
#include "Tables/TableDocumentModelObject.h"

namespace Velmora {

// T has to be the class that goes with the object's type tag; the switch below keeps these pairs.
template<class T>
static CQuality askQuality(const CDocumentModelObject& object)
{
    return Vtl::CheckedCast<T>(&object)->GetQuality();
}

CQuality GetObjectQuality(const CDocumentModelObject& object)
{
    switch (object.GetType()) {
    case DMOT_Paragraph:
        return askQuality<CParagraphDocumentModelObject>(object);
    case DMOT_Table:
        return askQuality<CTableDocumentModelObject>(object);
    case DMOT_TableOfContents:
        return askQuality<CTableOfContentsDocumentModelObject>(object);
    case DMOT_Picture:
        return askQuality<CPictureDocumentModelObject>(object);
    case DMOT_Screenshot:
        return askQuality<CScreenshotDocumentModelObject>(object);
    case DMOT_Chart:
        return askQuality<CChartDocumentModelObject>(object);
    case DMOT_IndependentCellsAgglomerate:
        return askQuality<CIndependentCellsAgglomerate>(object);
    // A type of object that is new in columns needs its own case, or it ends in this failed check.
    default:
        Vtl::CheckInternal(false);
        return {};
    }
}

}
