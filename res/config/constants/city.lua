{
    Client_UIBagGet_CloseTime = 5,  -- seconds that a list of rewards shows by itself
}
