return {
    Base_LsTempData = { "Describe this", "lsTempDataId", reply = false },
}
