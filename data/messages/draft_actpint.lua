return {
    ActPint_Buy = { "Describe this", "currency" },
}
