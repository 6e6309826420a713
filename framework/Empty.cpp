namespace keepfront {}
